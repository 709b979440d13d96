/*
 * Writes an energy's amount and the time to its next point, taking both from the player model at
 * each Refresh. The last values written are kept, and nothing is touched while they stay the same.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>How much of an energy the player has, and when the next point comes.</summary>
public sealed partial class EnergyDisplay : Component
{
    [Authored] private Label _amount;
    [Authored] private Label? _timer;

    /// <summary>
    /// Starts at values that no real reading has, so the first Refresh always writes.
    /// </summary>
    private (int Amount, int Maximum, long Seconds) _shown = (-1, -1, -1);

    [Authored]
    public ResourceType EnergyType { get; set; } = ResourceType.PuzzleEnergy;

    /// <summary>Writes only what has changed, so that it may be called often.</summary>
    public void Refresh()
    {
        var player = ApplicationFacade.GetModel<PlayerModel>();
        var energy = player.GetEnergyData(EnergyType);
        var amount = player.GetResourceAmount(EnergyType);
        var seconds = amount >= energy.MaxValue ? 0 : GetSecondsToNextPoint(energy);
        if (_shown == (amount, energy.MaxValue, seconds))
        {
            return;
        }

        _shown = (amount, energy.MaxValue, seconds);
        _amount.Text = $"{FontUtil.GetFontIconStringFromResourceType(EnergyType)}{amount}/{energy.MaxValue}";
        _timer?.GameObject.Active = seconds > 0;
        _timer?.Text = StringUtil.GetTimeString(seconds);
    }

    private static long GetSecondsToNextPoint(IEnergy energy)
    {
        var now = ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;
        // Filled at 1,000,000 ms with a rate of 300 s, at 1,120,000 ms this gives 180. The
        // division drops the rest, so under one second left gives 0, which hides the timer, as
        // does a point that is overdue.
        return (energy.Timestamp + (energy.FillingRate * TimeModel.SecondsToMsLong) - now) / TimeModel.SecondsToMsLong;
    }
}
