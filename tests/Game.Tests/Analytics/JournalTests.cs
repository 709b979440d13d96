/*
 * Checks how the journal changes files when it is full, and the short names that AnalyticsUtil
 * builds for rewards and quests.
 */
using Kelvar.Data;

namespace Kelvar.Game.Tests.Analytics;

public sealed class JournalTests
{
    [Fact]
    public void A_full_journal_replaces_the_one_before_it_and_keeps_whole_lines()
    {
        var folder = Directory.CreateTempSubdirectory("journal");
        var journal = new Journal(folder.FullName);
        for (var i = 0; i < 7; i++)
        {
            journal.Write(("number", i), ("ballast", new string('x', Journal.LargestSize / 3)));
        }

        Assert.Equal(2, folder.GetFiles().Length);
        // Eleven characters reach just as far as the digit and leave the ballast out.
        Assert.Equal(["{\"number\":4", "{\"number\":5", "{\"number\":6"], File.ReadLines(journal.OlderFilePath).Concat(File.ReadLines(journal.FilePath)).Select(line => line[..11]));
        folder.Delete(recursive: true);
    }

    [Theory]
    [InlineData(ResourceType.Coin, AmountType.Value, 500, 0, "C500_0")]
    [InlineData(ResourceType.Fish, AmountType.Range, 10, 20, "F15_5")]
    [InlineData(ResourceType.ScaleTacticalPolished, AmountType.Range, 2, 3, "STP2_1")]
    [InlineData(ResourceType.ScaleValorousFlawless, AmountType.Curve, 9, 9, "SVF0_0")]
    [InlineData(ResourceType.Bundle, AmountType.Value, 1, 1, "?1_0")]
    public void A_reward_is_named_by_its_resource_its_mean_and_its_deviation(ResourceType resource, AmountType type, int least, int most, string name)
    {
        var reward = new RewardTypeData { Amount = new Amount { AmountType = type, MinAmount = least, MaxAmount = most } };

        // Value takes the least amount and ignores the other: 500 and 0 give 500_0. For 2 and 3
        // the mean of 2.5 is written as 2. A curve gives 0_0 in spite of its amounts, and a
        // resource without a code gives a question mark.
        Assert.Equal(name, AnalyticsUtil.GetResourceShortCode(resource) + AnalyticsUtil.GetRewardMeanAndStandarDeviation(reward));
    }

    [Fact]
    public void A_restricted_quest_is_named_by_its_kinds_of_slots_and_its_difficulty()
    {
        TeamRestrictionSlotType[] slots = [TeamRestrictionSlotType.Guest, TeamRestrictionSlotType.Color, TeamRestrictionSlotType.None, TeamRestrictionSlotType.Color];

        // None is left out, the repeated Color appears once, and the order isn't that of the
        // slots.
        Assert.Equal("color_guest_", AnalyticsUtil.GetRestrictionSlotTypesString(slots.Select(type => new TeamRestrictionSlotData { TeamRestrictionSlotType = type })));
        Assert.Equal("easy_3", AnalyticsUtil.ReplaceQuestBattleDifficultyFromId("battle1_3"));
        // A number that is passed in is padded to two digits but not cut, and an id without a
        // known battle leaves the difficulty empty.
        Assert.Equal(["hard_03", "_123"], [AnalyticsUtil.ReplaceQuestBattleDifficultyFromId("x_battle2", 3), AnalyticsUtil.ReplaceQuestBattleDifficultyFromId("x", 123)]);
    }
}
