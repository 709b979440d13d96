/*
 * Draws the marker of one battle by switching its parts on or off from four flags. It remembers
 * nothing, so Setup can be repeated for another battle.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The marker of one battle of a tier.</summary>
public sealed partial class TieredQuestCompletion : Component
{
    [Authored] private GameObject _vipBorder;
    [Authored] private GameObject _vipBadge;
    [Authored] private GameObject _fill;
    [Authored] private GameObject _nextLook;
    [Authored] private GameObject _challengeBadge;
    [Authored] private GameObject _vipChallengeBadge;

    /// <param name="isNext">Whether the button leads there.</param>
    public void Setup(bool isVip, bool isCompleted, bool isChallenge, bool isNext)
    {
        (GameObject.Active, _nextLook.Active) = (true, isNext);
        _fill.Active = isCompleted;
        _vipBorder.Active = isVip;
        // The three badges exclude one another. A members' challenge that is won shows none of
        // them, only its border and fill.
        _vipBadge.Active = isVip && !isChallenge;
        _challengeBadge.Active = isChallenge && !isCompleted && !isVip;
        _vipChallengeBadge.Active = isChallenge && !isCompleted && isVip;
    }
}
