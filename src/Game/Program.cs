return Gridwise.Start.Launcher.Run(args);
