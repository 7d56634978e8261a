using Gridwise.Server.Running;
using Microsoft.AspNetCore.StaticFiles;
using Microsoft.Net.Http.Headers;

namespace Gridwise.Server.Feed;

/// <summary>The endpoints for what the publisher offers to all players: the lists in a single response, and the files that they refer to.</summary>
internal static class FeedEndpoints
{
    private static readonly FileExtensionContentTypeProvider Types = new();

    public static void Map(IEndpointRouteBuilder routes)
    {
        routes.MapGet("/lists", static async (PublishedLists lists, HttpContext context) =>
        {
            var now = await lists.Find();
            var packs = context.Request.GetTypedHeaders().AcceptEncoding.Any(static coding => coding.Value == "gzip");
            if (packs)
                context.Response.Headers.ContentEncoding = "gzip";
            // All callers share the same bytes. Use a stream, so that slow clients read them in small parts.
            return Results.Stream(new MemoryStream(packs ? now.Packed : now.Text, false), "application/json", entityTag: new EntityTagHeaderValue(now.Tag));
        });
        routes.MapMethods(
            "/files/{**name}",
            [HttpMethods.Get, HttpMethods.Head],
            static async (string name, FeedThreads threads, ServerSettings settings, ProblemLog news, CancellationToken end) =>
            {
                if (await Find(name, threads, settings, news, end) is not { } file)
                    return Results.NotFound();
                return Results.Stream(
                    file,
                    Types.TryGetContentType(name, out var type) ? type : "application/octet-stream",
                    lastModified: file.Changed,
                    entityTag: new EntityTagHeaderValue(file.Tag),
                    enableRangeProcessing: true
                );
            }
        );
    }

    private static async Task<FeedFile?> Find(string name, FeedThreads threads, ServerSettings settings, ProblemLog news, CancellationToken end)
    {
        try
        {
            return await FeedFile.Find(settings.Feed, name, threads, end);
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            news.Warn(nameof(FeedFile), TimeSpan.FromHours(1), $"A published file can't be read: {problem.Message}");
            throw RefusedException.TryAgain;
        }
    }
}
