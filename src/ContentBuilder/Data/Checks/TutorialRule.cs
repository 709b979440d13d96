using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>
/// The dragons that steps are about exist, and whoever is to be trained has joined the player by then: otherwise the lesson never ends.
/// A step that needs a parameter has one.
/// </summary>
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
            var steps = tutorial.TutorialSteps ?? [];
            foreach (var step in steps)
            {
                if (step.Dragons.FirstOrDefault(dragon => content.Dragons.GetDragonById(dragon) is null) is { } unknown)
                {
                    yield return (entry, $"The step {step.Id} is about the dragon \"{unknown}\", which does not exist.");
                }
                else if (step.Dragons is [var pupil] && !gifts.Contains(pupil))
                {
                    yield return (entry, $"The step {step.Id} is about {pupil}, whom no reward named \"{Given}…\" gives.");
                }
                else if (step.Dragons.Count == 0 && step is { StepView: TutorialView.Nurture, CheckPointInfo.IsCheckPoint: true })
                {
                    yield return (entry, $"The step \"{step.Id}\" leads into the care of nobody. Name the dragon as its parameter.");
                }
            }

            // The hole and the hand of a lesson lie on the gems of one board.
            foreach (var (before, step) in steps.Prepend(null).Zip(steps))
            {
                if (step is { StepView: TutorialView.Battle, ActivationTrigger.Type: TutorialActivationTriggerType.GridEvent } && before?.StepView != TutorialView.Battle && !int.TryParse(step.MiscParameter, out _))
                {
                    yield return (entry, $"The step \"{step.Id}\" begins a battle with any gems. Give it a seed as its parameter.");
                }
            }
        }
    }
}
