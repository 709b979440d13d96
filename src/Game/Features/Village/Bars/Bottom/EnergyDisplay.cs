using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>How much of an energy the player has and, while that is too little for a battle, when the next point comes.</summary>
public sealed partial class EnergyDisplay : Component
{
    [Authored] private Label _amount;
    [Authored] private TimerComponent _timer;
    [Authored] private InspectableResource _inspectable;

    /// <summary>The key of the text that says what it is for, where no price beside it does.</summary>
    [Authored] private string _localizationKey = "";

    private (ResourceType Type, int Amount, int Maximum) _shown;

    public ResourceType EnergyType
    {
        get => _inspectable.ResourceType;
        set => _inspectable.ResourceType = value;
    }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <summary>None for a resource that doesn't refill.</summary>
    private IEnergy? Energy =>
        EnergyType is ResourceType.PuzzleEnergy or ResourceType.GuildEnergy or ResourceType.PvPEnergy ? Player.GetEnergyData(EnergyType) : null;

    /// <summary>For who asks what it is while a lesson holds the bar, which hears nothing itself then.</summary>
    /// <param name="place">In stage units.</param>
    /// <returns>Whether there is an answer.</returns>
    public bool AnswerAt(Vector2 place)
    {
        if (!GameObject.ActiveInHierarchy || !Transform.WorldRect.Contains(place / StageSpace.UnitsPerWorldUnit))
        {
            return false;
        }

        _inspectable.OnResourceInspected();
        return true;
    }

    public void RefreshText()
    {
        var now = (Type: EnergyType, Amount: Player.GetResourceAmount(EnergyType), Maximum: Energy?.MaxValue ?? 0);
        if (now != _shown)
        {
            _shown = now;
            var amount = Numbers.Write($"{FontUtil.GetFontIconStringFromResourceType(now.Type)}{now.Amount}/{now.Maximum}");
            _amount.Text = _localizationKey == "" ? amount : Localization.Format(_localizationKey, amount);
        }
    }

    /// <returns>Whether a point is due that the player waits for.</returns>
    public bool RefreshTimer()
    {
        var amount = Player.GetResourceAmount(EnergyType);
        if (Energy == null || amount >= EnergyWait.GetBattleCost(EnergyType))
        {
            _timer.GameObject.Active = false;
            return false;
        }

        var seconds = EnergyWait.GetSecondsUntil(EnergyType, amount + 1);
        _timer.ShowTime(Math.Max(seconds, 1));
        return seconds <= 0;
    }
}
