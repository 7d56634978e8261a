using System.Collections;
using System.Diagnostics;
using System.Net.NetworkInformation;

namespace Gridwise.Player.Configuration;

/// <summary>Downloads files from the web, each in its own routine.</summary>
public static class Downloader
{
    private const int LargestFile = 64 << 20;
    private const int Piece = 1 << 16;

    private static readonly WorldLocal<List<DownloadInfo>> Started = new(() => []);

    /// <summary>Downloads an address and calls <paramref name="action"/> once with the result.</summary>
    /// <param name="progress">Called each frame with the progress, from 0 to 1.</param>
    /// <param name="cancel">Checked each frame; true cancels the download.</param>
    /// <param name="timeout">Time limit in seconds, or null for none.</param>
    public static IEnumerator Download(string url, Action<Result> action, Action<float>? progress = null, Func<bool>? cancel = null, float? timeout = null)
    {
        var info = new DownloadInfo(url);
        Started.Value.Add(info);
        using var stop = new CancellationTokenSource();
        var fetching = Task.Run(() => Fetch(info, stop.Token));
        while (!fetching.IsCompleted)
        {
            progress?.Invoke(info.Progress);
            if (info.Clock.Elapsed.TotalSeconds > timeout)
                info.Result = $"Timed out after {timeout} seconds";
            else if (cancel?.Invoke() == true)
                info.Result = "Cancelled";
            if (info.Result is not null)
            {
                stop.Cancel();
                action(new Result(null, info.Result));
                yield break;
            }
            yield return null;
        }
        info.Clock.Stop();
        info.Result = fetching.Exception?.InnerException?.Message ?? "Success";
        if (fetching.IsCompletedSuccessfully)
            progress?.Invoke(1);
        action(fetching.IsCompletedSuccessfully ? new Result(fetching.Result, null) : new Result(null, info.Result));
    }

    /// <summary>Whether there is a network connection. Loopback addresses don't need one.</summary>
    public static bool IsReachable(Uri address) => address.IsLoopback || NetworkInterface.GetIsNetworkAvailable();

    /// <summary>Lists all downloads since the start, newest first.</summary>
    public static void DrawDeveloperPage()
    {
        if (Started.Value.Count == 0)
            CP.Text("Nothing was fetched since the start.");
        foreach (var info in Started.Value.AsEnumerable().Reverse())
            CP.Text($"{info.Url}\n{info.Began:HH:mm:ss}, {info.Clock.Elapsed.TotalSeconds:0.0} s, {info.Progress:P0}: {info.Result ?? "on its way"}");
    }

    private static async Task<byte[]> Fetch(DownloadInfo info, CancellationToken stop)
    {
        if (!Uri.TryCreate(info.Url, UriKind.Absolute, out var address) || address.Scheme is not ("http" or "https"))
            throw new HttpRequestException("It is no web address.");
        if (!IsReachable(address))
            throw new HttpRequestException("There is no network.");
        using var answer = await Web.Client.GetAsync(address, HttpCompletionOption.ResponseHeadersRead, stop);
        answer.EnsureSuccessStatusCode();
        await using var body = await answer.Content.ReadAsStreamAsync(stop);
        var length = answer.Content.Headers.ContentLength;
        using var whole = new MemoryStream();
        var piece = new byte[Piece];
        while (await body.ReadAsync(piece, stop) is > 0 and var read)
        {
            whole.Write(piece, 0, read);
            if (whole.Length > LargestFile)
                throw new HttpRequestException("The file is too large.");
            if (length > 0)
                info.Progress = (float)whole.Length / length.Value;
        }
        info.Progress = 1;
        return whole.ToArray();
    }

    /// <param name="Bytes">The downloaded content, or null if the download failed.</param>
    /// <param name="Message">Why the download failed, or null if it succeeded.</param>
    public sealed record Result(byte[]? Bytes, string? Message);

    private sealed class DownloadInfo(string url)
    {
        public string Url => url;
        public DateTime Began { get; } = DateTime.Now;
        public Stopwatch Clock { get; } = Stopwatch.StartNew();
        public float Progress { get; set; }
        public string? Result { get; set; }
    }
}
