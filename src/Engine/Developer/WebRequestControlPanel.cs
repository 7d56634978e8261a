using System.Text;
using ImGuiNET;

namespace Gridwise.Engine;

/// <summary>The page that sends a request to a web address and shows the response.</summary>
internal sealed class WebRequestControlPanel(World world)
{
    /// <summary>The maximum number of bytes that are read of a response.</summary>
    private const int LongestAnswer = 1 << 20;

    private static readonly TimeSpan Timeout = TimeSpan.FromSeconds(30);

    private readonly ControlPanelScrollView view = new();
    private string url = "";
    private Task<Answer>? asking;
    private string outcome = "";

    public void Draw()
    {
        if (asking is { IsCompleted: true })
            Take(asking.Result);
        ImGui.InputText("Url", ref url, 2000);
        ImGui.BeginDisabled(url.Length == 0 || asking is not null);
        if (ImGui.Button("GET"))
            Ask();
        ImGui.EndDisabled();
        CP.Text(outcome);
        view.Draw("answer");
    }

    private void Ask()
    {
        view.Clear();
        outcome = "On its way";
        var address = url.Trim();
        asking = Task.Run(() => Get(address, world.Outside));
    }

    private void Take(Answer answer)
    {
        asking = null;
        outcome = answer.Code is { } code
            ? $"responseCode: {code}\ndownloadedBytes: {answer.Bytes}{(answer.Bytes > LongestAnswer ? ", and the rest was left there" : "")}"
            : "ERROR";
        view.Log(answer.Text);
    }

    internal static async Task<Answer> Get(string address, CancellationToken end)
    {
        using var timeout = CancellationTokenSource.CreateLinkedTokenSource(end);
        timeout.CancelAfter(Timeout);
        try
        {
            using var answer = await Web.Client.GetAsync(address, HttpCompletionOption.ResponseHeadersRead, timeout.Token);
            await using var body = await answer.Content.ReadAsStreamAsync(timeout.Token);
            // Read one more byte, to find out whether the response is longer.
            var bytes = new byte[LongestAnswer + 1];
            var length = await body.ReadAtLeastAsync(bytes, bytes.Length, false, timeout.Token);
            return new Answer((int)answer.StatusCode, length, Encoding.UTF8.GetString(bytes, 0, Math.Min(length, LongestAnswer)));
        }
        catch (Exception exception)
            when (exception is HttpRequestException or IOException or InvalidOperationException or NotSupportedException or UriFormatException)
        {
            return new Answer(null, 0, exception.Message);
        }
        catch (OperationCanceledException)
        {
            return new Answer(null, 0, $"No answer within {Timeout.TotalSeconds} s.");
        }
    }

    /// <param name="Code">The HTTP status code, also of an error. Null if there was no response.</param>
    internal sealed record Answer(int? Code, int Bytes, string Text);
}
