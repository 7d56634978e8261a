using Gridwise.Server.Running;
using Microsoft.Extensions.FileProviders;
using Microsoft.Net.Http.Headers;

namespace Gridwise.Server.Feed;

/// <summary>What the publisher puts out for all: lists in one answer, and the files they speak of.</summary>
internal static class FeedEndpoints
{
    public static void Map(WebApplication server, ServerSettings settings)
    {
        server.UseStaticFiles(new StaticFileOptions
        {
            RequestPath = "/files",
            FileProvider = new PhysicalFileProvider(Path.GetFullPath(settings.Feed)),
            ServeUnknownFileTypes = true,
            DefaultContentType = "application/octet-stream",
        });
        server.MapGet("/lists", static (PublishedLists lists, HttpContext context) =>
        {
            var now = lists.Now;
            if (!context.Request.GetTypedHeaders().AcceptEncoding.Any(static coding => coding.Value == "gzip")) return Results.Bytes(now.Text, "application/json", entityTag: new EntityTagHeaderValue(now.Tag));
            context.Response.Headers.ContentEncoding = "gzip";
            return Results.Bytes(now.Packed, "application/json", entityTag: new EntityTagHeaderValue(now.Tag));
        });
    }
}
