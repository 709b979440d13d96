using System.Security.Cryptography;
using System.Text;
using Ombrel.Assets;
using Ombrel.Support;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <summary>Makes the fetches of the asset server's manifest, one for each use.</summary>
[Service(typeof(ManifestFactory))]
[method: Inject]
public sealed class ManifestFactory(
    IHttpProtocol protocol,
    IPlatformInformation platform,
    IBuildInformation build,
    INetworkInformation network,
    INetworkBehaviorInformation behavior,
    ICacheController cacheController,
    StatusInfo statusInfo)
{
    public Manifest Create()
    {
        var proof = SHA1.HashData(Encoding.UTF8.GetBytes(network.PrivateKey + build.GameKey + network.BuildCode + platform.ToAssetKey()));
        return new Manifest(protocol, network, cacheController, statusInfo, HashHelper.ConvertToString(proof)) { TimeOut = behavior.HttpTimeout };
    }
}
