namespace Kelvar;

/// <content>What the guild and the arena remember of their tutorials. No later word of the server takes it back.</content>
public sealed partial class TutorialsModel
{
    private bool _guildTutorialToDisplay;
    private bool _arenaUnlocked;

    public bool ArenaTutorialFirstDragonKilled { get; set; }

    /// <summary>Whether the player has yet to be shown the guilds.</summary>
    public bool IsInGuildTutorial() => _guildTutorialToDisplay;

    public void UpdateGuildTutorial() =>
        _guildTutorialToDisplay |= TutorialStates.GetValueOrDefault(GuildsTutorialId) is { OverallState: not TutorialOverallState.Done };

    public void ResetGuildTutorialSeen() => _guildTutorialToDisplay = false;

    public bool IsArenaUnlocked() => _arenaUnlocked;

    public void UpdateArenaTutorial() =>
        _arenaUnlocked |= TutorialStates.GetValueOrDefault(ArenaTutorialId) is { OverallState: TutorialOverallState.Done }
            || IsAtStepOrAfter(ArenaTutorialId, TutorialStepViewArena);

    public void SetArenaUnlockSeen() => _arenaUnlocked = true;
}
