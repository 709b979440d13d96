namespace Kelvar.Engine;

/// <summary>
/// On a field that holds an animation, or the component that plays it: the names that the code sets and waits for. The content check fails when the
/// animation given to the field lacks one of them.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class AnimationNeedsAttribute : AuthoredRuleAttribute
{
    public string[] Parameters { get; init; } = [];

    public string[] States { get; init; } = [];

    public string[] Events { get; init; } = [];

    public override IEnumerable<string> FindFaults(object value) => value switch
    {
        AnimationController controller => FindMissing(controller),
        Animator { Controller: { } controller } => FindMissing(controller),
        AnimationPlayer { Animation: { } animation } => FindMissing(animation),
        _ => ["There is no animation to play."],
    };

    private IEnumerable<string> FindMissing(AnimationController controller)
    {
        var events = controller.States.SelectMany(state => state.Events).Select(known => known.Name);
        return Missing("parameter", Parameters, controller.Parameters.Select(known => known.Name))
            .Concat(Missing("state", States, controller.States.Select(known => known.Name)))
            .Concat(Missing("event", Events, events));

        IEnumerable<string> Missing(string kind, string[] needed, IEnumerable<string> known) =>
            needed.Except(known).Select(name => $"The animation \"{controller.Name}\" needs the {kind} \"{name}\".");
    }
}
