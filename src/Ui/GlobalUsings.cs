global using Gridwise.Engine;
global using Gridwise.Rules;
global using Gridwise.Ui.Motion;
global using Gridwise.Ui.Pieces;
global using Gridwise.Ui.Popups;
