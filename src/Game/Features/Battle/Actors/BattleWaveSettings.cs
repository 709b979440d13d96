using System.Numerics;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Where the enemies of a wave stand, and how large they are there: each over the columns of the board that it covers.</summary>
public sealed partial class BattleWaveSettings : Component
{
    [Authored] private float _columnWidth;

    /// <summary>For dragons two columns wide.</summary>
    [Authored] private Stand _rowBottom = new();
    [Authored] private Stand _rowMiddle = new();
    [Authored] private Stand _rowTop = new();
    [Authored] private Stand _alphaAlone = new();
    [Authored] private Stand _alphaWithEscort = new();

    /// <summary>
    /// How much further back somebody stands who has neighbours on both sides, so that their plates don't touch his. It is less than a row: whoever seemed to
    /// stand behind them would be hit against all that is said of gems.
    /// </summary>
    [Authored] private float _stepBack;

    /// <summary>How much further out those at the sides of the front row stand, so that the turns of who is between them don't lie on a snout.</summary>
    [Authored] private float _stepAside;

    /// <summary>No figure reaches higher than this, whatever its size.</summary>
    [Authored] private float _ceiling;

    /// <summary>The same for a leader's hat, which would lie below the bar else.</summary>
    [Authored] private float _ceilingOfHats;

    public void Place(BattleDragon actor, bool isAlone)
    {
        var model = actor.Model;
        var (stand, scale) = GetStand(model.Data, isAlone);
        var middle = model.IsAlpha ? 0 : model.Data.Column + ((model.Size - BattleSystem.GridWidth) / 2);
        var isBetweenOthers = middle == 0 && model.Data.Row == BattleRow.Bottom && !isAlone && !model.IsAlpha;
        var aside = model.Data.Row == BattleRow.Bottom && !model.IsAlpha && Math.Abs(middle) > 1.5f ? _stepAside * Math.Sign(middle) : 0;
        actor.Transform.AnchoredPosition = new Vector2((middle * _columnWidth) + aside, stand.Feet + (isBetweenOthers ? _stepBack : 0));
        actor.PlateDistance = stand.Plate;

        // Two who face each other look like duellists, and a newcomer takes one of them for his own.
        actor.SetSize(scale, facesRight: middle < -0.25f && !ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial());
        actor.Ground?.Cover(model, middle, _columnWidth);
    }

    public float GetScale(BattleDragonData enemy, bool isAlone) => GetStand(enemy, isAlone).Scale;

    private Stand GetRow(BattleRow row) => row switch
    {
        BattleRow.Top => _rowTop,
        BattleRow.Middle => _rowMiddle,
        _ => _rowBottom,
    };

    private (Stand Stand, float Scale) GetStand(BattleDragonData enemy, bool isAlone)
    {
        if (enemy.Data.Species.IsAlphaSpecies())
        {
            var own = isAlone ? _alphaAlone : _alphaWithEscort;
            return (own, own.Scale);
        }

        var row = GetRow(enemy.Row);
        var scale = row.Scale * MathF.Pow(enemy.AdjustedSize / 2, 0.7f) * (1 + (float)(enemy.BossAdjustment?.ScaleIncrease ?? 0));
        scale = Math.Min(scale, (_ceiling - row.Feet) / BattleDragon.FigureSize.Y);
        return (row, BattleDragon.GetTopOfHat(enemy) is > 0 and var top ? Math.Min(scale, (_ceilingOfHats - row.Feet) / top) : scale);
    }

    /// <summary>Where a dragon stands, and how large it is there.</summary>
    public sealed partial class Stand
    {
        [Authored] public float Feet { get; set; }
        [Authored] public float Scale { get; set; }

        /// <summary>From the feet down to the middle of the plate.</summary>
        [Authored] public float Plate { get; set; }
    }
}
