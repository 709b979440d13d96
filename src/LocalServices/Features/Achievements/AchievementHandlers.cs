/*
 * Keeps one number for each achievement key in player.State.Achievements, which the update handler
 * writes and the get handler lists. Keys are not compared with any list of known ones, so a new
 * key simply begins a new entry.
 */
using OmbrelNet.GameServer;

namespace Kelvar.LocalServices.Features;

/// <summary>Tells what was stored. No achievement has a goal, so all stay in progress.</summary>
internal sealed class AchievementGetHandler : PlayerCommandHandler<AchievementGetRequest, AchievementGetResponse>
{
    protected override AchievementGetResponse Handle(AchievementGetRequest request, Player player)
    {
        var response = new AchievementGetResponse();
        foreach (var (key, progress) in player.State.Achievements)
        {
            // Only key and progress are stored, so the key serves as the title too, and the other
            // texts are empty.
            response.InProgress.Add(new Achievement
            {
                Key = key,
                Title = key,
                Description = "",
                UnlockDescription = "",
                ImageUrl = "",
                SystemInfo = [],
                Progress = progress,
            });
        }

        return response;
    }
}

internal sealed class AchievementUpdateHandler : PlayerCommandHandler<AchievementUpdateRequest, AchievementUpdateResponse>
{
    protected override AchievementUpdateResponse Handle(AchievementUpdateRequest request, Player player)
    {
        // Checked before anything is written. Zero is a valid progress.
        if (string.IsNullOrEmpty(request.Key) || request.Value < 0)
        {
            throw new CommandException($"The achievement \"{request.Key}\" cannot have the progress {request.Value}.", CommandException.ServerError);
        }

        // The value replaces the old one and is not added to it: 5 and then 3 leaves 3.
        player.State.Achievements[request.Key] = request.Value;
        return new AchievementUpdateResponse();
    }
}
