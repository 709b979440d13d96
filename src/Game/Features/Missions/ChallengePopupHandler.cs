using Kelvar.Data;

namespace Kelvar;

/// <summary>Asks how hard the missions for the next chest shall be. There is no way past the question.</summary>
public sealed class ChallengePopupHandler : QuestionPopupHandler<GenericPopupView>
{
    /// <summary>The easier one.</summary>
    public MissionDifficulty DifficultyA { get; set; }

    public MissionDifficulty DifficultyB { get; set; }

    /// <summary>The answer.</summary>
    public MissionDifficulty Chosen { get; private set; }

    public override bool CanBackOut => false;

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization("mission_next_challenge_title");
        PopupView.Message.ShowWithLocalization("mission_next_challenge_hint");
        PopupView.Challenge.OnChallengeSelected = OnChallengeSelected;
        PopupView.Challenge.ShowForDifficulties(DifficultyA, DifficultyB);
        base.OnShow();
    }

    private void OnChallengeSelected(MissionDifficulty difficulty)
    {
        Chosen = difficulty;
        OnConfirm();
    }
}
