namespace Kelvar.LocalServices.Web;

/// <summary>A feature's share of the web services. The services find each such class and make it with their <see cref="ServiceWorld"/>.</summary>
internal interface IWebFeature
{
    void Offer(WebCommandTable commands);
}

/// <summary>The web commands of all features, by their names.</summary>
internal sealed class WebCommandTable
{
    private readonly Dictionary<string, Func<WebCall, object>> _commands = [];

    public WebCommandTable(ServiceWorld world)
    {
        foreach (var feature in Discovery.MakeAll<IWebFeature>(world))
        {
            feature.Offer(this);
        }
    }

    public void Add(string command, Func<WebCall, object> carryOut) => _commands.Add(command, carryOut);

    public Func<WebCall, object>? Find(string command) => _commands.GetValueOrDefault(command);
}
