namespace Zodireru.Navigation;

/// <summary>Drives one showing of a top banner.</summary>
public interface ITopBanner
{
    Type TopBannerViewType { get; }

    void Setup(TopBannerViewBase topBannerView, INavigationManager manager);

    void OnShow();

    void OnClose();

    /// <summary>Whether it comes and goes ahead of everything that is queued.</summary>
    bool BypassNavigationQueue();

    /// <summary>None when it isn't queued.</summary>
    NavigationPromise? Close();
}
