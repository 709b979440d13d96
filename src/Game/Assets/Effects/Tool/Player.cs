using Kelvar.Engine;

namespace Kelvar.VFXTool;

public enum DragonTier
{
    Baby = 0,
    ShortWing = 1,
    BroadWing = 2,
    Gorrum = 3,
}

public enum VfxCastAnimation
{
    Basic = 0,
    Special = 1,
    Fireball = 2,
    Cast = 3,
    Beam = 4,
}

public enum Target
{
    Player = 0,
    Enemy = 1,
}

/// <summary>One side of the effects' test scene: which dragon stands where, and what it launches at whom.</summary>
public sealed partial class Player
{
    [Authored]
    public RectTransform PlayerMiddlePos { get; set; }

    [Authored]
    public DragonAssets PlayerDragonAsset { get; set; }

    [Authored]
    public DragonTier PlayerDragonTier { get; set; }

    [Authored]
    public AbilityVfxAssets PlayerBattleVfxAsset { get; set; }

    [Authored]
    public VfxCastAnimation PlayerCastAnimation { get; set; }

    [Authored]
    public AbilityAnimationType PlayerAbilityForm { get; set; }

    [Authored]
    public Target TargetDragon { get; set; }

    /// <summary>The places of the chosen ability and dragon in the lists of whoever offers them.</summary>
    public int PlayerIndexAbility { get; set; }

    public int PlayerIndexDragon { get; set; }
}
