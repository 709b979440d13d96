using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The properties of a report, in the order in which they were added.</summary>
public class PropertyDict : OrderedDictionary<string, object?>;

/// <summary>Properties that begin with the feature that the player is in.</summary>
public sealed class PropertyDictWithGameFeature : PropertyDict
{
    public PropertyDictWithGameFeature() => Add(AnalyticsController.GameFeatureProperty, ApplicationFacade.GetModel<AnalyticsModel>().CurrentFeature);
}

/// <summary>Properties that begin with the feature that the player is in, and the button that has led there.</summary>
public sealed class PropertyDictWithEntryPoints : PropertyDict
{
    public PropertyDictWithEntryPoints()
    {
        var model = ApplicationFacade.GetModel<AnalyticsModel>();
        Add(AnalyticsController.EntryPointProperty, model.CurrentFeature);
        Add(AnalyticsController.EntryPointMinorProperty, model.CurrentHudEntryPoint);
    }
}
