using Gridwise.Platform;
using ImGuiNET;

namespace Gridwise.PlayerServices;

/// <summary>Signs the player in through another service that the publisher supports, such as a social network.
/// The service's page opens in the browser.</summary>
public sealed class FacebookAssistant : Component
{
    /// <summary>A player who closes the browser window sends no answer, so the sign-in has to time out.</summary>
    private static readonly TimeSpan SignInTimeout = TimeSpan.FromMinutes(5);

    private static readonly LiveComponent<FacebookAssistant> Live = new();

    private CancellationTokenSource? login;
    private Task<Offers>? offers;

    public static FacebookAssistant? Instance => Live.Value;

    public bool IsDoingLogin => login is not null;

    /// <summary>True once the player is signed in; false if the sign-in was cancelled, refused or took too long.</summary>
    /// <param name="again">The account whose owner has to confirm their identity again, or null.</param>
    public async Task<bool> LogIn(string provider, Account? again = null)
    {
        if (IsDoingLogin || Firebase_App.Server is not { } server || Firebase_Auth.Instance is not { } accounts)
            return false;
        using var way = login = CancellationTokenSource.CreateLinkedTokenSource(World.Outside);
        way.CancelAfter(SignInTimeout);
        try
        {
            await accounts.SignInWith(() => server.SignInThrough(provider, way.Token, again, WhoseGame.Admit));
            return true;
        }
        catch (Exception problem) when (problem is ServerException or OperationCanceledException)
        {
            World.Log.Info($"Not signed in through {provider}: {(problem as ServerException)?.Reason ?? "Cancelled"}");
            return false;
        }
        finally
        {
            if (login == way)
                login = null;
        }
    }

    /// <summary>Stops waiting for the browser.</summary>
    public void Cancel()
    {
        var waiting = login;
        login = null;
        waiting?.Cancel();
    }

    protected override void OnCreated()
    {
        Live.Value = this;
        World.Developer.Add("Sign-in", DrawDeveloperPage, DeveloperLayer.Services);
    }

    private void DrawDeveloperPage()
    {
        CP.Text($"IsDoingLogin: {IsDoingLogin}\nUser id: {Firebase_Auth.Instance?.User?.Id}\nSigned in through: {Firebase_Auth.Provider}");
        if (Firebase_App.Server is not { } server)
            return;
        offers ??= server.Offers();
        if (offers.IsFaulted)
            CP.Text(offers.Exception.InnerException!.Message);
        if (offers.IsCompleted && ImGui.Button("Ask the server anew"))
            offers = null;
        ImGui.BeginDisabled(IsDoingLogin);
        foreach (var provider in offers is { IsCompletedSuccessfully: true } known ? known.Result.Providers : [])
            if (ImGui.Button($"Login with\n{provider}"))
                LogIn(provider).Unattended();
        ImGui.EndDisabled();
        if (IsDoingLogin && ImGui.Button("Cancel"))
            Cancel();
        if (!Firebase_Auth.AnonymousAccount && Firebase_Auth.SignedIn && ImGui.Button("Logout"))
            Firebase_Auth.Instance!.Leave().Unattended();
    }
}
