using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The interstitials that are due.</summary>
public sealed class InterstitialModel : IModel
{
    /// <summary>In the order of showing.</summary>
    public List<InterstitialItemModel> UnseenInterstitialItems { get; } = [];

    /// <summary>The popup, for as long as it is open.</summary>
    public InterstitialGenericPopupView? View { get; set; }

    public void Clear()
    {
        UnseenInterstitialItems.Clear();
        View = null;
    }
}
