System.Console.WriteLine("Gridwise");
