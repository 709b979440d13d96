/*
 * Feeds the guild and leaderboard validators with right and wrong input, without a client or a
 * server. A validator returns quietly when the input is right and throws when it is not, so
 * Record.Exception turns the outcome into a value that can be compared with the table.
 */
using OmbrelNet.WebServices;

namespace Kelvar.Platform.Tests.Http;

using CreateGuildResponse = OmbrelNet.WebServices.CreateGuildResponse;

public sealed class ValidatorTests
{
    /// <summary>
    /// Four characters are too few and five are enough, while 26 are too many. A space at the start
    /// counts as one too many, just like two in a row.
    /// </summary>
    [Theory]
    [InlineData("Ember", null)]
    [InlineData("Ember and Ash", null)]
    [InlineData("", GuildAliasValidatorException.ValidatorReason.TooSmall)]
    [InlineData("Ash1", GuildAliasValidatorException.ValidatorReason.TooSmall)]
    [InlineData("abcdefghijklmnopqrstuvwxyz", GuildAliasValidatorException.ValidatorReason.TooLong)]
    [InlineData("Ember  Ash", GuildAliasValidatorException.ValidatorReason.TooManySpaces)]
    [InlineData(" Ember", GuildAliasValidatorException.ValidatorReason.TooManySpaces)]
    [InlineData("Ember-Ash", GuildAliasValidatorException.ValidatorReason.InvalidCharacters)]
    public void A_guild_needs_a_decent_name(string alias, GuildAliasValidatorException.ValidatorReason? expected)
    {
        var error = Record.Exception(() => GuildValidators.IsAliasValid(alias));
        // The reason sits in the inner exception; a valid name throws nothing and gives null.
        Assert.Equal(expected, (error?.InnerException as GuildAliasValidatorException)?.Reason);
    }

    /// <summary>
    /// Unlike the name, the description may be empty. Accents are allowed one by one: "é" passes
    /// and "ä" does not.
    /// </summary>
    [Theory]
    [InlineData("", true)]
    [InlineData("Come in, café is open!", true)]
    [InlineData("Bär", false)]
    [InlineData("Two  spaces", false)]
    public void A_guild_describes_itself_with_allowed_characters(string description, bool isRight) =>
        Assert.Equal(isRight, Record.Exception(() => GuildValidators.IsDescriptionValid(description)) == null);

    /// <summary>
    /// Exactly one of the two must be given. An empty alias still counts as given, so 5 with "" is
    /// refused.
    /// </summary>
    [Theory]
    [InlineData(5L, null, true)]
    [InlineData(null, "Embers", true)]
    [InlineData(5L, "Embers", false)]
    [InlineData(null, null, false)]
    [InlineData(5L, "", false)]
    public void The_next_guild_is_named_in_one_way(long? id, string? alias, bool isRight)
    {
        var body = new QuitJoinGuildBody { GuildId = id, ExactGuildAlias = alias };
        Assert.Equal(isRight, Record.Exception(() => GuildValidators.ValidateQuitJoinGuild(body)) == null);
    }

    /// <summary>
    /// Ranks run from 1 to 500, both included, and the lowest may not lie above the highest.
    /// </summary>
    [Theory]
    [InlineData(1, 500, true)]
    [InlineData(0, 10, false)]
    [InlineData(1, 501, false)]
    [InlineData(10, 5, false)]
    public void Only_the_upper_ranks_can_be_asked_for(int lowest, int highest, bool isRight)
    {
        var body = new TopAccountsLeaderboardBody { LeaderboardId = 7, MinLeaderboardRank = lowest, MaxLeaderboardRank = highest };
        Assert.Equal(isRight, Record.Exception(() => LeaderboardValidators.ValidateGetTopAccountsLeaderboard(body)) == null);
    }

    [Fact]
    public void A_refusal_names_its_reason()
    {
        var answer = new CreateGuildResponse { FailureReason = CreateGuildResponse.FailureReasonCode.GuildAliasAlreadyExist };
        var error = Assert.Throws<HttpResponseException>(() => GuildValidators.ValidateCreateGuild(answer));
        // The message is built from the type of the answer and the name of the code.
        Assert.Equal("[CreateGuildResponse] GuildAliasAlreadyExist", error.Message);
    }
}
