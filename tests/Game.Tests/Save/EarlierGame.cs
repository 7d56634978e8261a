using System.Reflection;
using System.Runtime.Loader;

namespace Gridwise.Game.Tests.Save;

/// <summary>Loads an earlier version of the game beside this one. Its types are found by names that never change, whichever namespace they were in.</summary>
internal sealed class EarlierGame : AssemblyLoadContext
{
    private const BindingFlags Any = BindingFlags.Static | BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    private readonly AssemblyDependencyResolver resolver;
    private readonly Type[] types;
    private readonly string folder;

    /// <param name="tests">The path of that version's <c>Gridwise.Game.Tests.dll</c>.</param>
    public EarlierGame(string tests)
        : base("earlier")
    {
        (resolver, folder) = (new(tests), Path.GetDirectoryName(tests)!);
        var program = LoadFromAssemblyPath(tests);
        types =
        [
            .. program
                .GetReferencedAssemblies()
                .Where(static name => name.Name!.StartsWith("Gridwise", StringComparison.Ordinal))
                .Select(LoadFromAssemblyName)
                .Append(program)
                .SelectMany(static assembly => assembly.GetTypes()),
        ];
    }

    /// <summary>Runs the earlier version with a data folder.</summary>
    /// <param name="tells">Whether the shared place can be reached at the end.</param>
    public void Play(string data, DateTime now, Action evening, bool tells)
    {
        var options = Activator.CreateInstance(Find("DriverOptions"))!;
        Set(options, "DataFolder", data);
        Set(options, "AssetFolder", Path.Combine(folder, "assets"));
        Set(options, "Date", now);
        Call("AllScenes", "Register");
        Set(options, "Start", Find("SavedGame").GetMethod("Load", Any)!.CreateDelegate(options.GetType().GetProperty("Start")!.PropertyType));
        using var game = (IDisposable)Activator.CreateInstance(Find("Driver"), options)!;
        On(game, "StepSeconds", 2.0);
        evening();
        On(game, "StepSeconds", 1.0);
        if (tells)
            Call("SavedGame", "HandOn", game);
        On(game, "AssertNoErrors");
        On(game, "Close");
    }

    public void Solve(int id, int coins) => Call("SavedGame", "Solve", id, coins);

    public bool HasSolved(int id) => (bool)Saves("RetreiveCompleted", Enum.ToObject(Find("PuzzleType"), Sudoku), id, false, false)!;

    public void Note(string deed) => Saves("ShownMessage", deed, true);

    /// <summary>Adding an entry to the ledger now also changes the balance. In earlier versions, that needed a separate call.</summary>
    public void BeHelped(int price, int id)
    {
        var books = Find("Transactions").GetMethod("Spent_HelperUsed", Any)!;
        if (books.ReturnType == typeof(void))
            Call("GameSaveManager", "spend_Coins", price);
        books.Invoke(null, [Enum.ToObject(books.GetParameters()[0].ParameterType, 1), price, Enum.ToObject(Find("PuzzleType"), Sudoku), id]);
    }

    protected override Assembly? Load(AssemblyName name) => resolver.ResolveAssemblyToPath(name) is { } path ? LoadFromAssemblyPath(path) : null;

    protected override nint LoadUnmanagedDll(string name) => resolver.ResolveUnmanagedDllToPath(name) is { } path ? LoadUnmanagedDllFromPath(path) : 0;

    private static int Sudoku => (int)Gridwise.Rules.PuzzleType.Sudoku;

    private Type Find(string name) => types.First(type => type.Name == name);

    private object? Saves(string method, params object?[] values)
    {
        var saves = Find("GameSaveManager");
        return saves.GetMethod(method, Any)!.Invoke(saves.GetProperty("instance", Any | BindingFlags.FlattenHierarchy)!.GetValue(null), values);
    }

    private object? Call(string type, string method, params object?[] values) => Find(type).GetMethod(method, Any)!.Invoke(null, values);

    private static void Set(object options, string name, object value) => options.GetType().GetProperty(name)!.SetValue(options, value);

    private static void On(object game, string method, params object?[] values)
    {
        var found = game.GetType().GetMethods().First(one => one.Name == method && one.GetParameters().Length >= values.Length);
        found.Invoke(game, [.. values, .. found.GetParameters().Skip(values.Length).Select(static value => value.DefaultValue)]);
    }
}
