namespace Kelvar.Data;

/// <summary>A tutorial with its steps in order.</summary>
[Record]
public partial class TutorialData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }

    /// <summary>Known to the game: Basic, Hatchery, Breeding, Guilds and Arena.</summary>
    [Field(2), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(3)] public partial List<TutorialStepInfo>? TutorialSteps { get; set; }

    /// <summary>The screen on which a lesson waits until the player comes by himself. The others fetch him in his village, or begin at once.</summary>
    public TutorialView? MeetingPlace =>
        TutorialSteps is [{ ActivationTrigger: { Type: TutorialActivationTriggerType.EnterView, ViewTrigger: not TutorialView.Home and var place } }, ..] ? place : null;

    public void SetupFields()
    {
        Id = "";
        TutorialSteps = [];
    }
}
