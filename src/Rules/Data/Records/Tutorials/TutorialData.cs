namespace Kelvar.Data;

/// <summary>A tutorial with its steps in order.</summary>
[Record]
public partial class TutorialData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }

    /// <summary>Known to the game: Basic, Hatchery, Breeding, Guilds and Arena.</summary>
    [Field(2), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(3)] public partial List<TutorialStepInfo>? TutorialSteps { get; set; }

    public void SetupFields()
    {
        Id = "";
        TutorialSteps = [];
    }
}
