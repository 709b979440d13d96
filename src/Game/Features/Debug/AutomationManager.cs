using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Tells the features that a program plays instead of a person, so that they don't stop for questions.</summary>
public sealed class AutomationManager : IManager
{
    /// <summary>The setting that switches it on from the start.</summary>
    public const string ConfigurationKey = "Automation";

    public bool Enabled { get; set; }

    /// <summary>False too where no manager is registered.</summary>
    public static bool IsEnabled => ApplicationFacade.TryGetManager<AutomationManager>(out var automation) && automation.Enabled;

    public void Update()
    {
    }

    public void Dispose()
    {
    }
}
