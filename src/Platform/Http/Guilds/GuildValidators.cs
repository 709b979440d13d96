using Ombrel.Support;
using OmbrelNet.Framework;
using static OmbrelNet.WebServices.ValidatorHelper;

namespace OmbrelNet.WebServices;

/// <summary>What must be right in a command about guilds, and what the services may refuse.</summary>
[Interesting]
public static partial class GuildValidators
{
    private const string NoGuildNamed = "A valid guildId or exactGuildAlias must be provided.";

    [Validator]
    public static void ValidateCreateGuild(CreateGuildBody body)
    {
        IsAliasValid(body.GuildAlias);
        IsDescriptionValid(body.GuildDescription);
        IsIconIdValid(body.GuildIconId);
        IsLocationCodeValid(body.GuildLocationCode);
    }

    [Validator]
    public static void ValidateEditGuild(EditGuildBody body)
    {
        IsGuildIdValid(body.GuildId);
        IsAliasValid(body.GuildAlias);
        IsDescriptionValid(body.GuildDescription);
        IsIconIdValid(body.GuildIconId);
    }

    [Validator]
    public static void ValidateDeleteGuild(DeleteGuildBody body) => IsGuildIdValid(body.GuildId);

    [Validator]
    public static void ValidateJoinGuildRequest(JoinGuildBody body) => IsGuildIdValid(body.GuildId);

    [Validator]
    public static void ValidateAcceptGuildInvite(AcceptGuildInviteBody body, IAccountInformation account)
    {
        IsAccountIdValid(body.AccountIdSender, account);
        IsGuildIdValid(body.GuildId);
    }

    [Validator]
    public static void ValidateDeclineGuildInvite(DeclineGuildInviteBody body, IAccountInformation account)
    {
        IsAccountIdValid(body.AccountIdSender, account);
        IsGuildIdValid(body.GuildId);
    }

    [Validator]
    public static void ValidateTransferGuildMastership(TransferGuildMastershipBody body, IAccountInformation account) =>
        IsAccountIdValid(body.AccountId, account);

    [Validator]
    public static void ValidateSendGuildInviteByGamerId(SendGuildInviteByGamerIdBody body) =>
        IsGamerIdValid(body.GamerId);

    [Validator]
    public static void ValidateJoinGuildByToken(JoinGuildByTokenBody body) =>
        Require(!string.IsNullOrEmpty(body.Token), "Invalid guild Id token.");

    [Validator]
    public static void ValidateGetGuildProfile(GuildProfileBody body)
    {
        Require(body.GuildId is not (null or 0) || !string.IsNullOrEmpty(body.GuildAlias), NoGuildNamed);
        AreGivenNamesValid(body.GuildId, body.GuildAlias);
    }

    [Validator]
    public static void ValidateQuitJoinGuild(QuitJoinGuildBody body)
    {
        var hasAlias = !string.IsNullOrEmpty(body.ExactGuildAlias);
        Require(body.GuildId != null || hasAlias, NoGuildNamed);
        Require(
            body.GuildId == null || !hasAlias,
            "One and only one of these 2 parameters must be provided. guildId "
            + $": {body.GuildId}, exactGuildAlias : \"{body.ExactGuildAlias}\".");
        AreGivenNamesValid(body.GuildId, body.ExactGuildAlias);
    }

    private static void AreGivenNamesValid(long? guildId, string? guildAlias)
    {
        if (guildId is { } id)
        {
            IsGuildIdValid(id);
        }

        if (guildAlias != null)
        {
            IsAliasValid(guildAlias);
        }
    }
}
