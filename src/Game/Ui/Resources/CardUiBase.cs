using Kelvar.Engine;

namespace Kelvar;

/// <summary>A card: what stands for one thing in lists of rewards, teams and offers.</summary>
public abstract partial class CardUiBase : Component
{
    /// <summary>Where a banner such as "new" is put.</summary>
    [Authored]
    public RectTransform? NewBannerRoot { get; set; }

    /// <summary>Shows whether the card was won already.</summary>
    public virtual void SetEarnedColors(bool earned, bool isTopReward)
    {
    }
}
