using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Gridwise.Engine;

/// <summary>Shows the system's dialog for choosing a folder. The result may come on any thread.</summary>
internal static unsafe class FolderDialog
{
    public static void Show(World world, SDL_Window* window, string first, Action<string?> chosen)
    {
        var waiting = GCHandle.Alloc(new Question(world, chosen));
        SDL_ShowOpenFolderDialog(&Answered, GCHandle.ToIntPtr(waiting), window, first.Length > 0 ? first : null, false);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Answered(nint data, byte** files, int filter)
    {
        var handle = GCHandle.FromIntPtr(data);
        var (world, chosen) = (Question)handle.Target!;
        handle.Free();
        if (files is null)
        {
            var problem = SDL_GetError();
            world.Post(() =>
            {
                world.Log.Warn($"No folder can be chosen here: {problem}");
                chosen(null);
            });
        }
        else if (files[0] is not null)
        {
            var folder = Marshal.PtrToStringUTF8((nint)files[0])!;
            world.Post(() => chosen(folder));
        }
    }

    private sealed record Question(World World, Action<string?> Chosen);
}
