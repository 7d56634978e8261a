using System.IO.Compression;
using System.Net.Http.Headers;
using System.Text;
using System.Text.Json;
using Gridwise.Server.Running;
using Gridwise.Server.Tests.Stage;

namespace Gridwise.Server.Tests;

/// <summary>Malformed requests are refused without an error in the log, and malformed settings before the server starts.</summary>
public sealed class BadQuestionTests(PostgresCluster postgres)
{
    [Theory, InlineData(false), InlineData(true)]
    public async Task Nonsense_is_refused(bool withPostgres)
    {
        await using var server = await TestServer.Start(withPostgres ? ["--Database", postgres.NewDatabase()] : []);
        using var caller = new HttpClient { BaseAddress = new Uri(server.Address) };
        using var device = Json($$"""{"id":"{{new string('a', 32)}}","secret":"{{new string('b', 32)}}"}""");
        using var tokens = JsonDocument.Parse(await (await caller.PostAsync("/accounts/device", device)).Content.ReadAsStringAsync());
        caller.DefaultRequestHeaders.Authorization = new AuthenticationHeaderValue("Bearer", tokens.RootElement.GetProperty("accessToken").GetString());

        foreach (
            var (path, body) in new[]
            {
                ("/documents", "[null]"),
                ("/documents", "{"),
                ("/documents", """[{"path":null,"text":"","written":1}]"""),
                ("/measurements", "[null]"),
                ("/accounts/login", """{"email":"a\u0000","password":"b"}"""),
                ("/accounts/ended", """{"accounts":["a\u0000"]}"""),
                ("/functions/SignedInUserOnNewDevice", "[]"),
                ("/functions/SignedInUserOnNewDevice", """{"id":5}"""),
                ("/functions/nothing", "{}"),
                ("/issues/x", new string('x', 11 << 20)),
            }
        )
        {
            using var question = new HttpRequestMessage(path.StartsWith("/issues", StringComparison.Ordinal) ? HttpMethod.Put : HttpMethod.Post, path)
            {
                Content = Json(body),
            };
            question.Headers.ExpectContinue = true;
            Assert.InRange((int)(await caller.SendAsync(question)).StatusCode, 400, 499);
        }
        foreach (var (packed, status) in new[] { ("no such form"u8.ToArray(), 400), (Pack(new byte[64 << 20]), 413) })
        {
            using var body = new ByteArrayContent(packed)
            {
                Headers = { ContentType = new MediaTypeHeaderValue("application/json"), ContentEncoding = { "gzip" } },
            };
            Assert.Equal(status, (int)(await caller.PostAsync("/documents", body)).StatusCode);
        }
        foreach (var (text, encoding) in new[] { ("ä", "utf-8"), ("a", "nonsense") })
        {
            using var body = new ByteArrayContent(
                Encoding.Latin1.GetBytes($$$"""[{"time":"2026-12-24T10:00:00Z","name":"a","parameters":{"b":"{{{text}}}"}}]""")
            )
            {
                Headers = { ContentType = new MediaTypeHeaderValue("application/json", encoding) },
            };
            Assert.Equal(400, (int)(await caller.PostAsync("/measurements", body)).StatusCode);
        }
        foreach (
            var path in new[]
            {
                "/files/..%2fserver.db",
                "/files/%2fetc%2fpasswd",
                "/documents?since=x",
                "/accounts/browser/google?port=1&nonce=x",
                $"/accounts/offers?device=%00&nonce={new string('a', 32)}",
            }
        )
            Assert.InRange((int)(await caller.GetAsync(path)).StatusCode, 400, 499);
        using var nobody = Json("""{"email":"a\u0000"}""");
        Assert.InRange((int)(await caller.PostAsync("/accounts/providers", nobody)).StatusCode, 200, 499);
        Assert.InRange((int)(await caller.GetAsync("/accounts/confirm?account=%00&token=x")).StatusCode, 200, 499);
        // A link can't put anything of its own into the page that asks for a password.
        Assert.DoesNotContain("<b>", await caller.GetStringAsync("/accounts/password?account=%22%3E%3Cb%3E&token=%22%3E%3Cb%3E"));
    }

    [Theory]
    [InlineData("{\"Database\":")]
    [InlineData("""{"Databse":"x"}""")]
    [InlineData("""{"Database":"Hst=localhost"}""")]
    [InlineData("""{"Urls":"127.0.0.1:5080"}""")]
    [InlineData("""{"PublicAddress":"magazine.example.org"}""")]
    [InlineData("""{"Mail":"mail.example.org:587"}""")]
    [InlineData("""{"Proxy":"proxy.example.org"}""")]
    [InlineData("""{"AccountCalls":0}""")]
    [InlineData("""{"Providers":{"google":{"ClientId":"a"}}}""")]
    [InlineData("""{"Providers":{"google":{"ClientId":"a","ClientSecrt":"b"}}}""")]
    [InlineData("""{"Providers":{"another":{"ClientId":"a","ClientSecret":"b"}}}""")]
    [InlineData("""{"Providers":{"another":{"ClientId":"a","ClientSecret":"b","AuthorizationEndpoint":"https://example.org"}}}""")]
    public async Task A_server_with_settings_that_make_no_sense_does_not_start(string settings)
    {
        var folder = Directory.CreateTempSubdirectory("gridwise-server").FullName;
        await File.WriteAllTextAsync(Path.Combine(folder, "settings.json"), settings);
        Assert.Equal(
            1,
            await MagazineServer
                .Run(["--Folder", folder, .. settings.Contains("Urls") ? Array.Empty<string>() : ["--Urls", "http://127.0.0.1:0"]])
                .WaitAsync(TestServer.LongEnough)
        );
        Directory.Delete(folder, true);
    }

    private static byte[] Pack(byte[] body)
    {
        using var packed = new MemoryStream();
        using (var packing = new GZipStream(packed, CompressionLevel.Fastest))
            packing.Write(body);
        return packed.ToArray();
    }

    private static StringContent Json(string text) => new(text, Encoding.UTF8, "application/json");
}
