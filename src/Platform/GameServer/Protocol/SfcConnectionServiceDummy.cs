using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Stands in until a login service takes over: nobody has logged in yet, so there is nothing to repeat.</summary>
[Service(typeof(ISfcConnectionService))]
public sealed class SfcConnectionServiceDummy : ISfcConnectionService
{
    public Task ConnectAsync() => Task.FromCanceled(new CancellationToken(canceled: true));
}
