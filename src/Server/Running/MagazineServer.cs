using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using Gridwise.Platform.Server;
using Gridwise.Server.Accounts;
using Gridwise.Server.Data;
using Gridwise.Server.Documents;
using Gridwise.Server.Feed;
using Gridwise.Server.Functions;
using Gridwise.Server.Issues;
using Gridwise.Server.Letters;
using Gridwise.Server.Measuring;
using Microsoft.AspNetCore.Authentication.BearerToken;
using Microsoft.AspNetCore.DataProtection;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.HttpOverrides;
using Microsoft.AspNetCore.Identity;
using Microsoft.AspNetCore.Server.Kestrel.Core;

namespace Gridwise.Server.Running;

/// <summary>The magazine's server. Several processes can run at the same time, as no shared state is kept in memory.</summary>
public static class MagazineServer
{
    /// <summary>The maximum size of a request in bytes, for endpoints that don't set their own.</summary>
    public const int UsualBody = 1 << 16;

    /// <summary>The minimum speed in bytes per second. Slower clients are disconnected, as their games have already given up waiting.</summary>
    private const int SlowestLine = 2_000;

    private static readonly TimeSpan TokenLifetime = TimeSpan.FromHours(1);
    private static readonly TimeSpan SlowLineGracePeriod = TimeSpan.FromSeconds(25);

    public static async Task<int> Run(string[] arguments)
    {
        try
        {
            await using var server = Build(arguments);
            await Prepare(server, waits: true);
            await server.StartAsync();
            foreach (var trouble in server.Services.GetRequiredService<ServerSettings>().Unfinished())
                Console.WriteLine(trouble);
            Console.WriteLine($"Games find this server with --server {AddressForGames(server)}");
            await server.WaitForShutdownAsync();
            return 0;
        }
        catch (Exception problem)
        {
            await Console.Error.WriteLineAsync($"The server can't start. {ErrorText.Describe(problem)}");
            return 1;
        }
    }

    /// <param name="time">The clock for the whole server. Null for the system's.</param>
    public static WebApplication Build(string[] arguments, TimeProvider? time = null)
    {
        var builder = WebApplication.CreateSlimBuilder(new WebApplicationOptions { ContentRootPath = AppContext.BaseDirectory });
        var settings = ServerSettings.Read(arguments);
        settings.MakeFolders();
        // Web addresses can contain reset links and sign-in codes, so never write them to the log.
        builder
            .Logging.AddFilter("Microsoft", LogLevel.Warning)
            .AddFilter("System", LogLevel.Warning)
            // Otherwise, each browser that returns without its cookie would be logged, and anybody could fill the log that way.
            .AddFilter("Microsoft.AspNetCore.Authentication", LogLevel.Error)
            .AddFilter("Microsoft.AspNetCore.DataProtection", LogLevel.Error)
            .AddFilter("Microsoft.EntityFrameworkCore", LogLevel.None)
            .AddFilter("Microsoft.Extensions.Hosting", LogLevel.None);
        AddServices(builder.Services, settings);
        if (time is not null)
            builder.Services.AddSingleton(time);
        Listen(builder, settings);
        var server = builder.Build();
        Map(server, settings);
        return server;
    }

    public static Task Prepare(WebApplication server, bool waits = false) =>
        Databases.Prepare(server.Services, server.Services.GetRequiredService<ServerSettings>(), waits);

    private static void AddServices(IServiceCollection services, ServerSettings settings)
    {
        services.ConfigureHttpJsonOptions(static options =>
            (options.SerializerOptions.RespectNullableAnnotations, options.SerializerOptions.RespectRequiredConstructorParameters) = (true, true)
        );
        services.AddSingleton(settings).AddHttpContextAccessor().AddHostedService<Housekeeping>();
        Databases.Add(services, settings);
        services.AddDataProtection().SetApplicationName("Gridwise").PersistKeysToDbContext<Magazine>();
        AddAccounts(services, settings);
        services.AddAuthorization().AddRateLimiter(limits => RateLimits.Add(limits, settings));
        services
            .AddSingleton(TimeProvider.System)
            .AddSingleton<ProblemLog>()
            .AddSingleton<DiskReserve>()
            .AddSingleton<Spool>()
            .AddSingleton<FeedThreads>()
            .AddSingleton<PasswordHashQueue>();
        services.AddScoped<Caller>().AddScoped<SignInThrottle>().AddScoped<PlayerAccounts>().AddScoped<PlayerMails>().AddScoped<SignIns>();
        services
            .AddScoped<DocumentStore>()
            .AddScoped<Backups>()
            .AddScoped<Gifts>()
            .AddScoped<LetterBox>()
            .AddScoped<IssueStore>()
            .AddScoped<MeasurementStore>()
            .AddSingleton<PublishedLists>()
            .AddSingleton<WriteQueue>()
            .AddSingleton<GroupCommit>();
        services.AddScoped<IServerFunction, TakeDeviceAlong>();
        services.AddScoped<IServerFunction, ClaimPayment>();
        services.Configure<ForwardedHeadersOptions>(options =>
        {
            options.ForwardedHeaders = ForwardedHeaders.XForwardedFor | ForwardedHeaders.XForwardedProto;
            if (settings.Proxy is { } proxy)
                options.KnownProxies.Add(IPAddress.Parse(proxy));
        });
    }

    /// <summary>Adds the players' accounts, and the ways to sign in.</summary>
    private static void AddAccounts(IServiceCollection services, ServerSettings settings)
    {
        var authentication = services
            .AddAuthentication(IdentityConstants.BearerScheme)
            .AddBearerToken(IdentityConstants.BearerScheme, static options =>
            {
                options.BearerTokenExpiration = TokenLifetime;
                options.RefreshTokenExpiration = Housekeeping.InactiveAccountLifetime;
            });
        services.PostConfigure<BearerTokenOptions>(IdentityConstants.BearerScheme, static options =>
            options.BearerTokenProtector = new TokenCache(options.BearerTokenProtector)
        );
        Providers.Add(authentication, settings);
        services
            .AddIdentityCore<Player>(static options =>
            {
                options.User.AllowedUserNameCharacters = "";
                options.Password = new PasswordOptions
                {
                    RequiredLength = 6,
                    RequireDigit = false,
                    RequireLowercase = false,
                    RequireUppercase = false,
                    RequireNonAlphanumeric = false,
                    RequiredUniqueChars = 1,
                };
            })
            .AddEntityFrameworkStores<Magazine>()
            .AddPasswordValidator<PasswordStrength>()
            .AddSignInManager()
            .AddDefaultTokenProviders();
    }

    private static void Map(WebApplication server, ServerSettings settings)
    {
        server.UseForwardedHeaders();
        server.Use(Spool.AnnounceCompression);
        server.Use(RefusedException.SendReason);
        server.Use(RefusePlainCalls);
        if (settings.PublicAddress is { } address)
            server.Use(next => context => UsePublicAddress(context, new Uri(address), next));
        server.UseRouting();
        server.UseAuthentication();
        server.UseAuthorization();
        server.UseRateLimiter();
        server.Use(next => context => context.RequestServices.GetRequiredService<Spool>().Receive(context, next));
        AccountEndpoints.Map(server, settings);
        DocumentEndpoints.Map(server);
        IssueEndpoints.Map(server);
        FunctionEndpoints.Map(server);
        MeasurementEndpoints.Map(server);
        FeedEndpoints.Map(server);
    }

    /// <summary>Refuses unencrypted requests from other computers, as they would expose passwords and tokens.</summary>
    private static Task RefusePlainCalls(HttpContext context, RequestDelegate next) =>
        context.Request.IsHttps || context.Connection.RemoteIpAddress is { } caller && IPAddress.IsLoopback(caller)
            ? next(context)
            : throw new RefusedException("HttpsOnly", StatusCodes.Status403Forbidden);

    /// <summary>Uses the publisher's address for links back to this server, and not the one in the request, which an attacker could forge.</summary>
    private static Task UsePublicAddress(HttpContext context, Uri address, RequestDelegate next)
    {
        (context.Request.Scheme, context.Request.Host) = (address.Scheme, HostString.FromUriComponent(address));
        return next(context);
    }

    private static void Listen(WebApplicationBuilder builder, ServerSettings settings)
    {
        var lines = new ConnectionLimits(settings);
        builder.WebHost.UseKestrelHttpsConfiguration();
        builder
            .WebHost.UseUrls(settings.Urls)
            .ConfigureKestrel(kestrel =>
            {
                kestrel.ConfigureEndpointDefaults(listen =>
                {
                    // With HTTP/2, each connection could keep a hundred requests open. Games don't use it.
                    listen.Protocols = HttpProtocols.Http1;
                    listen.Use(next => line => lines.Let(line, next));
                });
                kestrel.Limits.MaxRequestBodySize = UsualBody;
                kestrel.Limits.MinRequestBodyDataRate = kestrel.Limits.MinResponseDataRate = new MinDataRate(SlowestLine, SlowLineGracePeriod);
            });
        if (!settings.Urls.Contains("https:", StringComparison.OrdinalIgnoreCase))
            return;
        var certificate = ServerCertificate.Open(settings);
        builder.WebHost.ConfigureKestrel(kestrel => kestrel.ConfigureHttpsDefaults(https => https.ServerCertificate = certificate));
        builder.Configuration[nameof(ServerCertificate)] = ServerCertificate.Fingerprint(certificate);
    }

    /// <summary>The address that the publisher enters in the games. It includes the certificate's fingerprint if the server has created that itself.</summary>
    public static string AddressForGames(WebApplication server)
    {
        if (server.Services.GetRequiredService<ServerSettings>().PublicAddress is { } known)
            return known;
        var address = server.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First();
        var mark =
            address.StartsWith("https:", StringComparison.Ordinal) && server.Configuration[nameof(ServerCertificate)] is { } fingerprint
                ? "#" + fingerprint
                : "";
        return address.Replace("[::]", OwnAddress()).Replace("0.0.0.0", OwnAddress()).TrimEnd('/') + mark;
    }

    /// <summary>How games identify the addresses that belong to this server.
    /// It must not take them from a request, as the caller could be another server.</summary>
    internal static IEnumerable<string> Identities(ServerSettings settings, IConfiguration host)
    {
        if (settings.PublicAddress is { } known && ServerAddress.TryParse(known, out var address))
            yield return address.Identity;
        if (host[nameof(ServerCertificate)] is { } fingerprint)
            yield return fingerprint;
    }

    /// <summary>The address by which other computers in the home network can reach this one.</summary>
    private static string OwnAddress() =>
        NetworkInterface
            .GetAllNetworkInterfaces()
            .Where(static network => network.OperationalStatus == OperationalStatus.Up && network.NetworkInterfaceType != NetworkInterfaceType.Loopback)
            .OrderByDescending(static network => network.GetIPProperties().GatewayAddresses.Count)
            .SelectMany(static network => network.GetIPProperties().UnicastAddresses)
            .FirstOrDefault(static address => address.Address.AddressFamily == AddressFamily.InterNetwork)
            ?.Address.ToString()
        ?? "localhost";
}
