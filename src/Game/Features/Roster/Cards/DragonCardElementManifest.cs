/*
 * Holds one authored template for each optional mark of a dragon card. DragonCardUI passes a
 * template to GetBlock, together with the root it hangs under, to put that mark on the card, and
 * passes the same template to IsBlockShown to ask whether the mark is there. A template is
 * therefore the key to its mark as well as its pattern.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The templates of the marks that only some cards wear. Cards share them through the pools of the popup blocks.</summary>
public sealed partial class DragonCardElementManifest : ElementManifest
{
    [Authored] public ObjectComponentBlock ShopMfx { get; set; }
    [Authored] public ImageComponentBlock NewBanner { get; set; }
    [Authored] public ImageComponentBlock OwnedBanner { get; set; }
    [Authored] public ImageComponentBlock FreeDraftBoxBanner { get; set; }
    [Authored] public ImageComponentBlock GuestBannerBlock { get; set; }
    [Authored] public AnimationComponentBlock LevelUpIcon { get; set; }
    /// <summary>
    /// Shares its root on the card with BreedEventIcon.
    /// </summary>
    [Authored] public ImageComponentBlock BreedIcon { get; set; }
    [Authored] public ImageComponentBlock BreedEventIcon { get; set; }
    [Authored] public TextComponentBlock TeamTab { get; set; }
    [Authored] public TextComponentBlock Bonus { get; set; }
    [Authored] public ObjectComponentBlock TutorialArrow { get; set; }
    [Authored] public TrustComponentBlock TrustProgressBlock { get; set; }
    [Authored] public LoadingPortraitComponentBlock LoadingPortraitComponentBlock { get; set; }
    [Authored] public BattleRoleComponentBlock BattleRoleComponentBlock { get; set; }
    [Authored] public ObjectComponentBlock DefenseTeamBlock { get; set; }
}
