namespace Zodireru.Navigation;

/// <summary>What views and handlers may ask of the manager that shows them.</summary>
public interface INavigationManager
{
    /// <summary>None when the popup isn't open.</summary>
    NavigationPromise? ClosePopup(PopupViewBase toClose);

    /// <summary>None when the banner isn't queued.</summary>
    NavigationPromise? CloseTopBanner(TopBannerViewBase toClose);

    NavigationPromise RemoveTopView();
}
