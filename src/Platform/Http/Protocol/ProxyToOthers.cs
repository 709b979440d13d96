using System.Net;
using System.Net.Http;

namespace OmbrelNet.Framework.Implementation;

/// <summary>The proxy that the system is set up with. What runs on this machine, as the services of a game alone do, is no business of its.</summary>
internal sealed class ProxyToOthers : IWebProxy
{
    public ICredentials? Credentials
    {
        get => HttpClient.DefaultProxy.Credentials;
        set => HttpClient.DefaultProxy.Credentials = value;
    }

    public Uri? GetProxy(Uri destination) => IsBypassed(destination) ? null : HttpClient.DefaultProxy.GetProxy(destination);

    public bool IsBypassed(Uri host) => host.IsLoopback || HttpClient.DefaultProxy.IsBypassed(host);
}
