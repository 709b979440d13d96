/*
 * Lets leaders found, edit and close guilds and lets players report offensive texts. Create and
 * Edit run through their checks in order, answer with the first obstacle, and otherwise hand the
 * new data to Present, which submits the changed texts and has GuildLife review them a little
 * later. Report acts on texts at once. The name changes left and the times of refusals, both kept
 * on the guild, link the reviews in GuildLife with the check for renaming here.
 */
using Kelvar.Data;
using OmbrelNet.WebServices;
using Social;
using Social.Notification;
using ChangeState = OmbrelNet.WebServices.GetGuildChangeStateResponse.State;
using CreateCode = OmbrelNet.WebServices.CreateGuildResponse.FailureReasonCode;
using DeleteCode = OmbrelNet.WebServices.DeleteGuildResponse.FailureReasonCode;
using EditCode = OmbrelNet.WebServices.EditGuildResponse.FailureReasonCode;
using ReportCode = OmbrelNet.WebServices.ReportGuildResponse.FailureReasonCode;

namespace Kelvar.LocalServices.Features;

/// <summary>Founding, changing and closing a guild, and what the moderators have to do with it.</summary>
internal sealed class GuildOffice(ServiceWorld world) : IWebFeature
{
    /// <summary>
    /// Counted over the last 24 hours, not by calendar day.
    /// </summary>
    private const int RefusalsOfADay = 5;

    private Guilds Guilds => world.Guilds;

    public void Offer(WebCommandTable commands)
    {
        commands.Add("createGuild", call => Create(call.Player.Id, call.ReadBody<CreateGuildBody>()));
        commands.Add("editGuild", call => new EditGuildResponse { FailureReason = Edit(call.Player.Id, call.ReadBody<EditGuildBody>()) });
        commands.Add("deleteGuild", call => new DeleteGuildResponse { FailureReason = Delete(call.Player.Id, call.ReadBody<DeleteGuildBody>().GuildId) });
        commands.Add("currentGuildChangeState", call => GetChangeState(call.Player.Id));
        commands.Add("reportGuild", call => new ReportGuildResponse { FailureReason = Report(call.Player.Id, call.ReadBody<ReportGuildBody>()) });
    }

    /// <summary>The guild is paid for in the same step, so that there is neither one without the other.</summary>
    public OmbrelNet.WebServices.CreateGuildResponse Create(long callerId, CreateGuildBody wish)
    {
        // Nothing is changed until all of these have passed. The name is compared with those of
        // all open guilds only after it has proved valid.
        var obstacle = Guilds.OpenOf(callerId) != null ? CreateCode.PlayerAlreadyInAGuild
            : !Passes(GuildValidators.IsAliasValid, wish.GuildAlias) ? CreateCode.AliasContainsUnallowedCharacter
            : !Passes(GuildValidators.IsDescriptionValid, wish.GuildDescription) ? CreateCode.DescriptionContainsUnallowedCharacter
            : !IsKnown(wish.GuildLocationCode) ? CreateCode.CountryCodeIsNotAllowed
            : Guilds.OpenAll().Exists(other => other.Alias.Is(wish.GuildAlias)) ? CreateCode.GuildAliasAlreadyExist
            : CreateCode.None;
        if (obstacle != CreateCode.None)
        {
            return new() { FailureReason = obstacle };
        }

        // From here on refusals are exceptions and not codes. This one has to come before the
        // charge, or a player without the feature would pay for nothing.
        GuildDoor.RequireLevel(world, callerId);
        // Comes before the founding: Charge throws when the runes do not suffice, and then no
        // guild comes into being.
        world.ChangePlayer(callerId, Charge);
        // Any type other than Closed counts as Open, so an unexpected value from the request is
        // never stored.
        var guild = Guilds.Found(callerId, wish.Type == GuildType.Closed ? GuildType.Closed : GuildType.Open);
        Present(guild, wish.GuildAlias, wish.GuildDescription, wish.GuildIconId, wish.GuildLocationCode);
        return new() { GuildId = guild.Id };
    }

    public EditCode Edit(long callerId, EditGuildBody wish)
    {
        // An unknown guild and a guild led by somebody else give the same answer.
        if (Guilds.TryOpen(wish.GuildId) is not { } guild || guild.LeaderId != callerId)
        {
            return EditCode.IsNotAuthorized;
        }

        // The limits on renaming apply only if the name differs, so a leader with no changes left
        // can still edit the description, icon and country. One obstacle stops the whole edit,
        // including the parts that were fine.
        var obstacle = !Passes(GuildValidators.IsAliasValid, wish.GuildAlias) ? EditCode.AliasUnallowedCharacter
            : !Passes(GuildValidators.IsDescriptionValid, wish.GuildDescription) ? EditCode.DescriptionUnallowedCharacter
            : !IsKnown(wish.GuildLocationCode) ? EditCode.InvalidCountryCode
            : guild.Alias.DiffersFrom(wish.GuildAlias) ? FindObstacleToRenaming(guild, wish.GuildAlias)
            : EditCode.None;
        if (obstacle == EditCode.None)
        {
            Present(guild, wish.GuildAlias, wish.GuildDescription, wish.GuildIconId, wish.GuildLocationCode);
        }

        return obstacle;
    }

    /// <summary>Only a leader who is alone may close the guild.</summary>
    public DeleteCode Delete(long callerId, long guildId)
    {
        // The id must be that of the caller's own guild, so a request with an outdated id does not
        // close the one the caller is in now.
        if (Guilds.OpenOf(callerId) is not { } guild || guild.Id != guildId)
        {
            return DeleteCode.IsNotInGuild;
        }

        if (guild.LeaderId != callerId || guild.Members.Count > 1)
        {
            return DeleteCode.IsNotAuthorized;
        }

        Guilds.Dissolve(guildId);
        return DeleteCode.None;
    }

    /// <summary>
    /// Anybody but the leader gets an answer without states.
    /// </summary>
    public GetGuildChangeStateResponse GetChangeState(long callerId) =>
        Guilds.OpenOf(callerId) is { } guild && guild.LeaderId == callerId ? new() { Alias = StateOf(guild.Alias), Description = StateOf(guild.Description) } : new();

    /// <summary>A report counts against the texts that it quotes, if the guild still has them.</summary>
    public ReportCode Report(long callerId, ReportGuildBody report)
    {
        if (Guilds.TryOpen(report.OffenderGuildId) is not { } guild)
        {
            return ReportCode.ErrorReporting;
        }

        // Descriptions are shown translated by GuildLookups, so the quote is turned back into its
        // original before it is compared. Texts that the report does not quote are left out.
        var quotes = new (ReviewedText Text, string? Quote)[] { (guild.Alias, report.GuildAlias), (guild.Description, GuildRegister.Original(report.GuildDescription)) }
            .Where(part => !string.IsNullOrEmpty(part.Quote)).ToList();
        var current = quotes.FindAll(part => part.Text.Text == part.Quote);
        // The query is lazy, so Report runs once for each matching text, as the loop reaches it.
        // The body follows only where it answers true.
        foreach (var (text, _) in current.Where(part => part.Text.Report(callerId)))
        {
            if (text == guild.Alias)
            {
                // Leaves the leader at least one change, since otherwise a guild that had used
                // them all could not replace the reported name.
                guild.NamesLeft = Math.Max(guild.NamesLeft, 1);
            }
            else
            {
                world.Push(guild.LeaderId, new GuildDescriptionRefused());
            }
        }

        // Depends on how many quotes still match, not on what the report brought about. Of two
        // quotes, two matches give None, one gives PartiallyOutOfDate, and none gives
        // ErrorReporting, as does a report without any quote.
        return current.Count == 0 ? ReportCode.ErrorReporting : current.Count < quotes.Count ? ReportCode.PartiallyOutOfDate : ReportCode.None;
    }

    /// <summary>
    /// Turns a validator that throws into a yes or no. Only InvalidDataException means an invalid
    /// text; anything else passes through to the caller.
    /// </summary>
    private static bool Passes(Action<string?> validate, string? text)
    {
        try
        {
            validate(text);
            return true;
        }
        catch (InvalidDataException)
        {
            return false;
        }
    }

    /// <summary>
    /// A guild need not name a country; Present then stores null.
    /// </summary>
    private static bool IsKnown(string? country) => string.IsNullOrEmpty(country) || GuildLocalizationKey.AvailableCountryCodes.Contains(country);

    private static ChangeState StateOf(ReviewedText text) => text.State switch
    {
        AliasPendingStatus.Validated => ChangeState.Validated,
        AliasPendingStatus.Pending => ChangeState.PendingValidation,
        _ => ChangeState.Refused,
    };

    private static void Charge(Player player)
    {
        // Without a social configuration or a cost in it, founding is free.
        var cost = player.Content.Options.SocialConfig?.CreateGuildCost ?? 0;
        // The throw happens before anything is written to the wallet. At a cost of 500, a player
        // with 700 runes keeps 200, and one with 400 keeps all of them and is refused.
        player.Wallet[ResourceType.Rune] -= player.Wallet[ResourceType.Rune] >= cost ? cost : throw new WebRefusal($"A guild takes {cost} runes.");
    }

    /// <summary>
    /// Only one name can wait for review at a time. A refused name uses up no change, as GuildLife
    /// lowers NamesLeft on acceptance only, so the limit on refusals is what stops endless tries.
    /// </summary>
    private EditCode FindObstacleToRenaming(Guild guild, string alias) =>
        guild.Alias.Wish != null ? EditCode.LastAliasPending
        : guild.NamesLeft <= 0 ? EditCode.NoUpdateRemaining
        : guild.Refusals.Count(time => world.Now - time < TimeSpan.MillisecondsPerDay) >= RefusalsOfADay ? EditCode.TooManyChangesRefused
        : Guilds.OpenAll().Exists(other => other != guild && other.Alias.Is(alias)) ? EditCode.AliasAlreadyExists
        : EditCode.None;

    private void Present(Guild guild, string alias, string? description, long iconId, string? country)
    {
        (guild.IconId, guild.Country) = (iconId, string.IsNullOrEmpty(country) ? null : country);
        // Submits only texts that differ, so a new icon alone sends neither name nor description
        // to review again.
        foreach (var (text, wish) in new[] { (guild.Alias, alias), (guild.Description, GuildRegister.Original(description) ?? "") }.Where(part => part.Item1.DiffersFrom(part.Item2)))
        {
            text.Submit(wish);
        }

        // Planned after the texts are submitted, because the review looks at what is waiting when
        // it runs.
        GuildLife.ReviewSoon(world, guild);
    }
}
