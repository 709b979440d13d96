using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(INetworkInformation))]
[Service(typeof(INetworkInformationUpdater))]
public sealed class NetworkInformation : INetworkInformation, INetworkInformationUpdater
{
    private const string DefaultServiceDomain = "localhost";

    private readonly MutableUrlProvider _environmentUrl = new();
    private readonly MutableUrlProvider _environmentWsUrl = new();
    private AddressInformation? _gameServer;

    [Inject]
    public NetworkInformation(IBuildInformation build, IConfigurationLoader loader, IPlatformInformation platform)
    {
        var config = loader.GetRequiredConfiguration();
        var domain = Read("ServiceDomain") ?? DefaultServiceDomain;
        PrivateKey = Read("PrivateKey");
        BuildCode = $"{build.GameVersion}.{(build.IsDevelopment ? "d" : "p")}a{platform.ToBuildCode()}";
        BuildKey = $"{build.GamePrefix}-{BuildCode.Replace('.', '-')}";
        RootUrl = Read("RootUrl") ?? $"https://{BuildKey}.{domain}:9443/";

        var manifestUrl = Read("ManifestUrl");
        UsingLocalAssetServer = manifestUrl is not null;
        ManifestUrl = manifestUrl ?? $"{RootUrl}assets/1.0/{build.GameKey}/{BuildCode}/{platform.ToAssetKey()}";

        GameServerUrl = Read("GameServerUrl");
        GameServerPort = config.ToNullableInteger("GameServerPort");
        GameServerSecure = config.ToNullableBoolean("GameServerSecure");

        _environmentUrl.Value = Read("EnvironmentUrl");
        UsingLocalEnvironment = _environmentUrl.Value is not null;
        _environmentWsUrl.Value = UsingLocalEnvironment ? Read("EnvironmentWsUrl") : null;

        RoutingUrlProvider = new ImmutableUrlProvider(Read("RoutingUrl") ?? $"https://{build.GameKey.ToLowerInvariant()}.{domain}");
        ConnectivityCheckHost = Read("ConnectivityCheckHost") ?? domain;

        string? Read(string key) => config.ToText(key) is { Length: > 0 } value ? value : null;
    }

    public string? PrivateKey { get; }

    public string ManifestUrl { get; }

    public string? GameServerUrl { get; }

    public int? GameServerPort { get; }

    public bool? GameServerSecure { get; }

    public string BuildKey { get; }

    public string RootUrl { get; }

    public string BuildCode { get; }

    public bool UsingLocalAssetServer { get; }

    public bool UsingLocalGameServer => GameServerUrl is not null || GameServerPort is not null || GameServerSecure is not null;

    public IUrlProvider EnvironmentUrlProvider => _environmentUrl;

    public IUrlProvider EnvironmentWsUrlProvider => _environmentWsUrl;

    public bool UsingLocalEnvironment { get; }

    public IUrlProvider RoutingUrlProvider { get; }

    public string ConnectivityCheckHost { get; }

    public AddressInformation? GameServer
    {
        get
        {
            var hostname = GameServerUrl ?? _gameServer?.Hostname;
            var port = GameServerPort ?? _gameServer?.Port ?? 0;
            var secure = GameServerSecure ?? _gameServer?.Secure ?? false;
            return port == 0 || string.IsNullOrEmpty(hostname) ? null : new AddressInformation(hostname, port, secure);
        }
    }

    public AddressInformation? Matchmaking { get; private set; }

    public AddressInformation? Presence { get; private set; }

    public AddressInformation? Chat { get; private set; }

    /// <summary>A configured environment stays.</summary>
    public void SetEnvironmentUrl(string domain)
    {
        if (!UsingLocalEnvironment)
        {
            _environmentUrl.Value = $"https://{domain}";
            _environmentWsUrl.Value = $"wss://wss-{domain}/ws";
        }
    }

    public void SetGameServer(AddressInformation? address) => _gameServer = address;

    public void SetMatchmaking(AddressInformation? address) => Matchmaking = address;

    public void SetPresence(AddressInformation? address) => Presence = address;

    public void SetChat(AddressInformation? address) => Chat = address;
}
