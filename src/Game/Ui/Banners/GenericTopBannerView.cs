namespace Kelvar;

/// <summary>A top banner with a title and a message.</summary>
public sealed class GenericTopBannerView : TopBannerViewBase<BannerNotificationComponentBlock>;
