using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The badge of a standing: its league's emblem and banners, and a star for each tier.</summary>
public sealed partial class ArenaOpponentLeagueInfo : Component
{
    [Authored] private Picture _leagueImage;
    [Authored] private Picture _bannerLeft;
    [Authored] private Picture _bannerRight;
    [Authored] private List<Picture> _stars = [];

    public void Setup(ArenaStanding arenaStanding)
    {
        _leagueImage.Art = ArenaUtil.GetLeagueImage(arenaStanding);
        _bannerLeft.Color = _bannerRight.Color = ArenaUtil.GetBannerColor(arenaStanding);
        ArenaUtil.SetStars(arenaStanding, _stars);
    }

    /// <summary>The socket of a standing's own star.</summary>
    public Transform GetStarAnchor(ArenaStanding standing) => _stars[ArenaModel.GetTier(standing) - 1].Transform.Parent!;
}
