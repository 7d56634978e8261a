global using Gridwise.AppFrame;
global using Gridwise.Engine;
global using Gridwise.Rules;
global using Gridwise.Scenes.Pieces;
global using Gridwise.Ui;
global using Gridwise.Ui.Motion;
