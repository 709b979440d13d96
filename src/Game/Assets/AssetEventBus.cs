using Kelvar.Core;

namespace Kelvar;

/// <summary>The progress of loading the first assets.</summary>
public sealed class AssetEventBus : EventBus
{
    public readonly BusEvent CoreLocalizationLoaded = new();
    public readonly BusEvent EmbeddedBundlesLoaded = new();
    public readonly BusEvent CorePopupsLoaded = new();
    public readonly BusEvent LoadErrorView = new();
}
