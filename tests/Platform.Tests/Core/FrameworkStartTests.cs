using Kelvar.Engine;
using OmbrelNet.Framework;
using OmbrelNet.ServiceProvider;

namespace Kelvar.Platform.Tests.Core;

public sealed class FrameworkStartTests : IDisposable
{
    private readonly TestFramework _test = new();

    [Fact]
    public void Every_service_of_the_client_libraries_can_be_had()
    {
        var framework = _test.Start();

        var missing = ReflectionServiceDiscovery.GetServiceDefinitions()
            .Select(definition => definition.Interface)
            .Where(service => service is not null && framework.GetService(service) is null);

        Assert.Empty(missing);
        Assert.Equal("2.0.0 (27.5.0)", Provider.Resolve<IBuildInformation>().CompositeVersion);
    }

    public void Dispose() => _test.Dispose();
}
