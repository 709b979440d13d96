/*
 * Writes one row of the raid's log. LogEventInfo.Of turns an attack into zero, one or two entries,
 * with name and icon looked up by account; Setup then puts an entry into the row's labels and
 * portrait. The elapsed time is fixed when the entry is made, so a row that stays open doesn't
 * count on.
 */
using Kelvar.Engine;
using OmbrelNet.Localization;
using Social;
using Social.GamerId;
using static Kelvar.WorldAlphaData;

namespace Kelvar;

/// <summary>One line of a raid's story.</summary>
public sealed partial class WorldAlphaLogEvent : Component
{
    private const string LastBlowString = "{0}\u00A0<color=#7C6A8E>{1}</color>\n{2}";
    /// <summary>
    /// Both formats get the same four values; the shorter one leaves out the damage in {3}.
    /// </summary>
    private const string DamageString = LastBlowString + " <color=#B8321F>{3}<sprite=82></color>";

    [Authored] private Label _mainText;
    [Authored] private Label _timeText;
    [Authored] private GamerIconImage _portrait;

    public void Setup(LogEventInfo info)
    {
        var isLast = info.EventType == LogEventType.LastBlow;
        var deed = LocalizationManager.GetLocalizedValue(isLast ? "global_guild_alpha_battle_log_last" : "global_guild_alpha_battle_log_attacked");
        _mainText.Text = RaidDisplay.Format(isLast ? LastBlowString : DamageString, info.PlayerAlias, info.PlayerTag, deed, info.Damage);
        // A last blow is listed beside its own attack, which already tells the time.
        _timeText.GameObject.Active = !isLast;
        _timeText.Text = Numbers.Fill(LocalizationManager.GetLocalizedValue("global_guild_alpha_battle_log_ago"), TellLargestUnit(TimeSpan.FromMilliseconds(info.TimeElapsed)));
        _portrait.Show(info.IconId, SocialManager.Instance.GetManager<GamerIdManager>().Icon.GetGamerIcon);
    }

    /// <summary>
    /// Rounds down to one unit: 50 hours make 2.08 days, cut to 2, and 172800 seconds go to the
    /// formatter. Anything under a second, even a negative span, counts as 1 second.
    /// </summary>
    private static string TellLargestUnit(TimeSpan elapsed)
    {
        var unit = elapsed switch
        {
            { Days: >= 1 } => TimeSpan.FromDays(1),
            { Hours: >= 1 } => TimeSpan.FromHours(1),
            { Minutes: >= 1 } => TimeSpan.FromMinutes(1),
            _ => TimeSpan.FromSeconds(1),
        };
        return StringUtil.GetDurationString(Math.Max(1, (long)(elapsed / unit)) * unit.TotalSeconds);
    }

    /// <summary>What a line says.</summary>
    /// <param name="TimeElapsed">Milliseconds.</param>
    public sealed record LogEventInfo(string PlayerAlias, string PlayerTag, long IconId, LogEventType EventType, long TimeElapsed, long Damage)
    {
        /// <summary>The last blow is an attack like the others, and gets a line more.</summary>
        public static LogEventInfo[] Of(LogEventData attack)
        {
            var (alias, tag) = RaidDisplay.GetName(attack.AccountId);
            var icon = PlayerInfo.GetPlayer(attack.AccountId).GamerInfo?.IconId ?? PublicGamerInfo.DefaultIconId;
            var line = new LogEventInfo(alias, tag, icon, LogEventType.DamageDealt, WorldAlphaModel.Now - attack.Timestamp, attack.Damage);
            // Types other than these two give no line at all.
            return attack.Type switch
            {
                LogEventType.DamageDealt => [line],
                LogEventType.LastBlow => [line, line with { EventType = LogEventType.LastBlow }],
                _ => [],
            };
        }
    }
}
