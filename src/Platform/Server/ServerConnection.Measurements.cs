namespace Gridwise.Platform.Server;

public sealed partial class ServerConnection : IMeasurements
{
    private const string Measured = "measurements";

    public Task Send(IReadOnlyList<Measurement> batch, CancellationToken end) => TellAs(credentials, new ServerRequest(HttpMethod.Post, Measured, batch), end);

    public Task Forget(CancellationToken end) => TellAs(credentials, new ServerRequest(HttpMethod.Delete, Measured), end);
}
