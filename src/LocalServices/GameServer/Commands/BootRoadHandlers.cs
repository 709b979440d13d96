using Kelvar.LocalServices.Rules;
using Ombrel.Brimlo;
using OmbrelNet.Store;

namespace Kelvar.LocalServices.GameServer.Commands;

/// <summary>Tells how far the player is in the tutorials, of which the content has none yet.</summary>
internal sealed class GetTutorialStatesHandler : PlayerCommandHandler<GetTutorialStatesRequest, GetTutorialStatesResponse>
{
    protected override GetTutorialStatesResponse Handle(GetTutorialStatesRequest request, Player player) =>
        new() { TutorialStateList = player.State.Tutorials };
}

/// <summary>Tells the quest lines that are open to the player.</summary>
internal sealed class GetTieredQuestStatesHandler : PlayerCommandHandler<GetTieredQuestStatesRequest, GetTieredQuestStatesResponse>
{
    protected override GetTieredQuestStatesResponse Handle(GetTieredQuestStatesRequest request, Player player) =>
        new() { TieredQuestStateData = player.Game.TieredQuestStateData! };
}

/// <summary>Nobody writes to players.</summary>
internal sealed class GetMessageCenterHandler : CommandHandler<GetMessageCenterRequest, GetMessageCenterResponse>
{
    protected override GetMessageCenterResponse Handle(GetMessageCenterRequest request, Session session) => new();
}

/// <summary>Nothing is sold for real money.</summary>
internal sealed class ProductListHandler : CommandHandler<ResourceGetProductListRequest, ResourceGetProductListResponse>
{
    protected override ResourceGetProductListResponse Handle(ResourceGetProductListRequest request, Session session) => new();
}

/// <summary>No live events are running.</summary>
internal sealed class LiveEventsHandler : CommandHandler<BrimloEventFilterRequest, BrimloEventFilterResponse>
{
    protected override BrimloEventFilterResponse Handle(BrimloEventFilterRequest request, Session session) => new();
}
