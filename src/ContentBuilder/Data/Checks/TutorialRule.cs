using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>The dragons that steps are about exist, and whoever is to be trained has joined the player by then: otherwise the lesson never ends.</summary>
public sealed class TutorialRule : Rule
{
    private const string Given = "tutorial ";

    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content)
    {
        var gifts = content.Rewards.GetAllEntities()
            .Where(reward => reward.Name!.StartsWith(Given, StringComparison.Ordinal))
            .SelectMany(reward => content.Rewards.SplitFlattenReward([reward.Guid!]).Dragons.Keys).ToHashSet();
        foreach (var (entry, tutorial) in All<TutorialData>(content.Tutorials))
        {
            foreach (var step in tutorial.TutorialSteps ?? [])
            {
                if (step.Dragons.FirstOrDefault(dragon => content.Dragons.GetDragonById(dragon) is null) is { } unknown)
                {
                    yield return (entry, $"The step {step.Id} is about the dragon \"{unknown}\", which does not exist.");
                }
                else if (step.Dragons is [var pupil] && !gifts.Contains(pupil))
                {
                    yield return (entry, $"The step {step.Id} is about {pupil}, whom no reward named \"{Given}…\" gives.");
                }
            }
        }
    }
}
