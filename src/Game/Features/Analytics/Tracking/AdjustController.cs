/*
 * Waits for a successful login and then starts the attribution client, unless the service is
 * disabled. From then on it also answers the purchase event, by writing the known identifiers into
 * the map that comes with it. Both listeners hang on one BusConnections, which Dispose releases.
 */
using Kelvar.Core;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Starts the attribution at the first login, and tells purchases to which installation they belong.</summary>
public sealed class AdjustController : IController
{
    private const string ServiceName = "ADJUST";

    private readonly BusConnections _connections = new();
    private readonly AttributionClient _client = ApplicationFacade.GetResource<AttributionClient>();
    private bool _initialized;

    public AdjustController() => _connections.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().LoginSuccess, InitializeAdjust);

    public void InitializeAdjust()
    {
        // A disabled service leaves the flag false, so the next login looks again. Once started,
        // later logins stop here and can't connect the purchase listener twice.
        if (_initialized || ApplicationFacade.GetService<IDisabledServices>()!.IsDisabled(ServiceName))
        {
            return;
        }

        _initialized = true;
        _connections.Connect(ApplicationFacade.GetEventBus<IapEventsBus>().AddAdjustTransactionMetadata, AddAdjustTransactionMetadata);
        // Has to come before Start, which writes the collected parameters into the journal.
        _client.AddSessionCallbackParameter("accountId", ApplicationFacade.GetService<IAccountInformation>()!.IdentifierToString());
        _client.Start(isSandbox: ApplicationFacade.GetService<IBuildInformation>()!.IsDevelopment);
    }

    public void AddAdjustTransactionMetadata(GameServerMap map) => map["adjust"] = CheckMetadata();

    public void Update()
    {
    }

    public void Dispose() => _connections.Dispose();

    /// <summary>The identifiers that are known.</summary>
    private GameServerMap CheckMetadata()
    {
        var metadata = new GameServerMap();
        Add("adjustId", _client.Adid);
        Add("gpsAdid", ApplicationFacade.GetService<IDeviceInformation>()!.AdvertisingId);
        return metadata;

        void Add(string key, string id)
        {
            // An identifier that isn't known is left out, so its key is missing rather than blank.
            if (id.Length > 0)
            {
                metadata[key] = id;
            }
        }
    }
}
