namespace Kelvar.Net.Mock;

/// <summary>Sets the difficulty of the missions to come, and begins a new chest.</summary>
internal sealed class ChooseDifficulty : MockedCallBase<ChooseMissionDifficultyRequest, ChooseMissionDifficultyResponse>
{
    protected override ChooseMissionDifficultyResponse Process(ChooseMissionDifficultyRequest request)
    {
        Slots.Choose(request.NewDifficulty);
        return new ChooseMissionDifficultyResponse
        {
            ChestClaimTime = Storage.LastChestClaimTime,
            RequiredKeys = Slots.Chest.RequiredKeys,
            RawDifficulty = (int)request.NewDifficulty,
        };
    }
}
