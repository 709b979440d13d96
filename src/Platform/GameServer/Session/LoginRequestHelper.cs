/*
 * Copies build, device, language and network details and the last account id into a login request
 * before it is sent. Fill works for each login kind because it touches only fields of
 * BaseLoginRequest.
 */
using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.Utilities;

namespace OmbrelNet.GameServer
{
    public interface ILoginRequestHelper
    {
        /// <summary>Fills in everything about the device and the game; the credentials are the caller's.</summary>
        void Fill<T>(BaseLoginRequest<T> request)
            where T : BaseLoginResponse;
    }
}

namespace OmbrelNet.GameServer.Implementation
{
    [Service(typeof(ILoginRequestHelper))]
    [method: Inject]
    public sealed class LoginRequestHelper(
        IBuildInformation build,
        IDeviceInformation device,
        ILanguageInformation language,
        INetworkInformation network,
        ILoginPreferences preferences) : ILoginRequestHelper
    {
        /// <summary>
        /// Goes out with each login filled here; the server can answer with ProtocolError, which
        /// becomes a LoginOutOfDateException.
        /// </summary>
        private const string ProtocolVersion = "0.19";

        public void Fill<T>(BaseLoginRequest<T> request)
            where T : BaseLoginResponse
        {
            request.Os = device.OperatingSystem;
            request.SuggestedAccountId = preferences.GetLastAccountId();
            request.EngineVersion = device.EngineVersion;
            request.OmbrelNetVersion = build.FrameworkVersion;
            request.Device = device.DeviceModel;
            request.DeviceUid = device.DeviceUid;
            request.Carrier = device.NetworkProvider;
            request.ProtocolVersion = ProtocolVersion;
            request.LanguageCode = language.GetLoginCountryCode();
            request.GameKey = build.GameKey;
            request.SubGameKey = build.SubGameKey;
            // The game version comes from the network information, whereas the framework version
            // and the game keys come from the build information.
            request.GameVersion = network.BuildCode;
            // Null and empty both become null, so the optional parameter is either a real
            // identifier or absent.
            request.AndroidAdvertisingId = device.AdvertisingId is { Length: > 0 } id ? id : null;
        }
    }
}
