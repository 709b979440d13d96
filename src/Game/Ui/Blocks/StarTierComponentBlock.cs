using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The stars of a rank: those earned, and those still to earn.</summary>
public sealed partial class StarTierComponentBlock : ComponentBlockBase
{
    [Authored] private Sprite _active;
    [Authored] private Sprite _inactive;
    [Authored] private List<ImageComponentBlock> _tiers = [];
    [Authored] private List<Picture> _highlights = [];

    /// <summary>From one star to the next, for a block that places them itself; 0 leaves that to its row.</summary>
    [Authored] private float _pitch;

    /// <summary>How the line of stars bends: the degrees by which each is turned more than its neighbour.</summary>
    [Authored] private float _bow;

    /// <summary>More stars than this get smaller and take no more room; 0 leaves all as they are.</summary>
    [Authored] private int _atFullSize;

    private Vector3? _fullScale;

    /// <summary>Who can't be trained has all stars from the start.</summary>
    public void ShowWithActiveTiers(PlayerDragonData dragonData)
    {
        var all = dragonData.Data?.MaxTier ?? 0;
        ShowWithActiveTiers(dragonData.Data?.Species.CanBeTrained() == false ? all : dragonData.Tier, all);
    }

    /// <summary>The stars that there are to earn.</summary>
    public void ShowWithoutStars(DragonData dragonData) => ShowWithActiveTiers(0, dragonData.MaxTier);

    public void ShowWithMaxTier(DragonData dragonData) => ShowWithActiveTiers(dragonData.MaxTier, dragonData.MaxTier);

    public void ShowWithActiveTiers(int currentTier, int maxTier)
    {
        SetTiers(currentTier, maxTier);
        Show();
    }

    public void SetTiers(int unlocked, int max)
    {
        if (_atFullSize > 0)
        {
            _fullScale ??= Transform.LocalScale;
            Transform.LocalScale = _fullScale.Value * Math.Min(1, (float)_atFullSize / Math.Max(max, 1));
        }

        for (var i = 0; i < _tiers.Count; i++)
        {
            if (i < max)
            {
                _tiers[i].ShowWithImage(i < unlocked ? _active : _inactive, null);
                Place(_tiers[i].Transform, i - ((max - 1) / 2f));
            }
            else
            {
                _tiers[i].HideAndReset();
            }
        }
    }

    /// <summary>Lights up one star; -1 for none.</summary>
    public void ShowHighlight(int index)
    {
        for (var i = 0; i < _highlights.Count; i++)
        {
            _highlights[i].Enabled = i == index;
        }
    }

    public void SetStarMaterial(Material? mat) => _tiers.ForEach(star => star.SetMaterial(mat));

    public override void ResetState()
    {
        _tiers.ForEach(static star => star.HideAndReset());
        ShowHighlight(-1);
    }

    private void Place(RectTransform star, float fromMiddle)
    {
        if (_pitch > 0)
        {
            star.AnchoredPosition = new(fromMiddle * _pitch, fromMiddle * fromMiddle * _bow * 0.56f);
            star.LocalEulerAngles = new(0, 0, fromMiddle * _bow);
        }
    }
}
