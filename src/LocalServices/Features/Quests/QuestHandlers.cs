namespace Kelvar.LocalServices.Features;

/// <summary>Tells the quest lines that are open to the player.</summary>
internal sealed class GetTieredQuestStatesHandler : PlayerCommandHandler<GetTieredQuestStatesRequest, GetTieredQuestStatesResponse>
{
    protected override GetTieredQuestStatesResponse Handle(GetTieredQuestStatesRequest request, Player player) =>
        new() { TieredQuestStateData = player.Game.TieredQuestStateData! };
}
