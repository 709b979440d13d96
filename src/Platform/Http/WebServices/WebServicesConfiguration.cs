using System.ComponentModel;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <summary>What the configuration says about the web services.</summary>
[Configuration("WebServices")]
public sealed class WebServicesConfiguration
{
    [Description("Keep a local cache of the gamer ID information.")]
    public bool GamerIdCache { get; set; } = true;
}
