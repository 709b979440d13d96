/*
 * Checks each tutorial for steps that could stall the player or point at the wrong place. Check
 * first gathers the dragons that tutorial rewards give and the size of the first chapter, which
 * serve all tutorials. Then it looks at the steps singly, and after that in their order, since
 * what a step may ask depends on its neighbours and on the battles before it. CountBattles
 * supplies the number of those battles.
 */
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
        // Rewards are flattened first, so a dragon inside a nested reward counts as given too.
        var gifts = content.Rewards.GetAllEntities()
            .Where(reward => reward.Name!.StartsWith(Given, StringComparison.Ordinal))
            .SelectMany(reward => content.Rewards.SplitFlattenReward([reward.Guid!]).Dragons.Keys).ToHashSet();
        // Without a first chapter the limit is the largest int, so that no realistic node index is
        // reported for lying beyond it.
        var firstChapter = content.Exploration.GetTable<RegionData>().FirstOrDefault()?.Chapters?.FirstOrDefault()?.Nodes?.Count ?? int.MaxValue;
        foreach (var (entry, tutorial) in All<TutorialData>(content.Tutorials))
        {
            var steps = tutorial.TutorialSteps ?? [];
            foreach (var step in steps)
            {
                if (step.ActivationTrigger is { Type: TutorialActivationTriggerType.EnterView, ViewTrigger: var entered } && entered != step.StepView)
                {
                    yield return (entry, $"The step \"{step.Id}\" waits for the screen {entered}, and is shown in {step.StepView}. Write the same in both.");
                }

                // The branches exclude one another: an unknown dragon is reported as such, and not
                // once more as one that no reward gives.
                if (step.Dragons.FirstOrDefault(dragon => content.Dragons.GetDragonById(dragon) is null) is { } unknown)
                {
                    yield return (entry, $"The step {step.Id} is about the dragon \"{unknown}\", which does not exist. Check its name.");
                }
                else if (step.Dragons is [var pupil] && !gifts.Contains(pupil))
                {
                    // Reached only when the step names exactly one dragon; a step about several is
                    // not held against the rewards.
                    yield return (entry, $"The step {step.Id} is about {pupil}, whom no reward named \"{Given}…\" gives. Check its parameter and these rewards.");
                }
                else if (step.Dragons.Count == 0 && step is { StepView: TutorialView.Nurture, CheckPointInfo.IsCheckPoint: true })
                {
                    yield return (entry, $"The step \"{step.Id}\" leads into the care of nobody. Name the dragon as its parameter.");
                }
            }

            // A step without flow info compares null with 0, which is false, so ForcedFlowInfo is
            // not null for the steps kept here.
            var onMap = steps.Where(static step => step.ForcedFlowInfo?.ExplorationNodeIndex >= 0).ToList();
            foreach (var step in onMap.Where(step => step.ForcedFlowInfo!.ExplorationNodeIndex >= firstChapter))
            {
                // Indexes start at 0 and messages at 1: in a chapter of 5 nodes, index 5 is
                // reported as node 6.
                yield return (entry, $"The step \"{step.Id}\" points at node {step.ForcedFlowInfo!.ExplorationNodeIndex + 1}, and the first chapter has {firstChapter}. Check the node.");
            }

            // Such a step ends when the next one begins.
            foreach (var (step, next) in steps.Zip(steps.Skip(1).Append(null)).Where(static pair => pair.First.LeavesPlayerFree))
            {
                // True when there is no next step, when it has no trigger, or when it merely waits
                // for this step to end. The last step is paired with null and so is reported too.
                if (next is not { ActivationTrigger.Type: not TutorialActivationTriggerType.PreviousStepEnd })
                {
                    yield return (entry, $"The step \"{step.Id}\" leaves the player free, and nothing tells when he has done it. Say in the next step with \"when\" what begins it.");
                }
            }

            // Whoever has won a node stands at the next.
            foreach (var step in onMap)
            {
                // After two battles the player stands at node 3, so node 2 is called won and node
                // 4 closed.
                var (node, won) = (step.ForcedFlowInfo!.ExplorationNodeIndex + 1, CountBattles(steps.TakeWhile(earlier => earlier != step)));
                // Before the first battle nothing is compared, so a step may then point at any
                // node of the chapter.
                if (won > 0 && node != won + 1)
                {
                    yield return (entry, $"The step \"{step.Id}\" points at node {node}, which is {(node <= won ? "won" : "closed")} by then. Write node {won + 1}.");
                }
            }

            // The hole and the hand of a lesson lie on the gems of one board.
            foreach (var (before, step) in steps.Prepend(null).Zip(steps))
            {
                // Only the step that enters the battle needs the seed; those following it in the
                // battle view do not. The null put in front lets the very first step count as
                // entering.
                if (step is { StepView: TutorialView.Battle, ActivationTrigger.Type: TutorialActivationTriggerType.GridEvent } && before?.StepView != TutorialView.Battle && !int.TryParse(step.MiscParameter, out _))
                {
                    yield return (entry, $"The step \"{step.Id}\" begins a battle with any gems. Give it a seed as its parameter.");
                }
            }
        }
    }

    /// <summary>
    /// Counts unbroken runs of battle steps, not the steps: Battle, Battle, Nurture, Battle makes
    /// 2.
    /// </summary>
    private static int CountBattles(IEnumerable<TutorialStepInfo> steps)
    {
        var views = steps.Select(static step => step.StepView).ToList();
        return views.Index().Count(view => view.Item == TutorialView.Battle && (view.Index == 0 || views[view.Index - 1] != TutorialView.Battle));
    }
}
