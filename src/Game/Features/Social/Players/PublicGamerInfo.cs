using Kelvar.Data.OnlineOptions;
using Social.GamerId;

namespace Social;

/// <summary>A player's public name, such as "Brave#0007", and the picture beside it.</summary>
public class PublicGamerInfo(string? gamerId, long iconId)
{
    public const long DefaultIconId = 0;
    public const short DefaultRemainingAttempts = SocialConfig.GamerIds;
    public const char TagSeparator = '#';

    /// <summary>Children don't get to read what others have typed, so for them it is made up.</summary>
    public virtual string GamerId => SocialUtil.AreAgeGatesOff ? StoredGamerId : CoppaGamerId;

    /// <summary>Stays the same for as long as the game runs.</summary>
    public string CoppaGamerId => field ??= SocialManager.Instance.GetManager<GamerIdManager>().GenerateRandomCoppaGamerId();

    public long IconId { get; set; } = iconId;

    public string Alias => GetAliasFromGamerId(GamerId);

    /// <summary>With its '#'; empty when there is none.</summary>
    public string Tag => GetTagFromGamerId(GamerId);

    /// <summary>The name as the server has it.</summary>
    public string StoredGamerId { get; set; } = gamerId ?? "";

    public static string GetAliasFromGamerId(string? gamerId) => (gamerId ?? "").Split(TagSeparator)[0];

    public static string GetTagFromGamerId(string? gamerId) => (gamerId ?? "").Split(TagSeparator) is [_, var tag, ..] ? TagSeparator + tag : "";

    public void UpdateInfo(string? gamerId, long iconId) => (StoredGamerId, IconId) = (gamerId ?? "", iconId);
}
