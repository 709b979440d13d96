/*
 * Serves the book of dragons: one handler reads its state, the other claims a family's reward
 * through DragonBook.
 */
namespace Kelvar.LocalServices.Features;

internal sealed class GetBookStateHandler : PlayerCommandHandler<GetBookStateRequest, GetBookStateResponse>
{
    protected override GetBookStateResponse Handle(GetBookStateRequest request, Player player) =>
        new() { OwnedDragons = player.Game.OwnedDragons, BookState = player.Game.BookState };
}

internal sealed class ClaimBookRewardHandler : PlayerCommandHandler<ClaimBookRewardRequest, ClaimBookRewardResponse>
{
    /// <summary>
    /// The initialisers run from top to bottom, so Claim must stay first for the state and
    /// resources below to include the reward. When it throws, no answer is built.
    /// </summary>
    protected override ClaimBookRewardResponse Handle(ClaimBookRewardRequest request, Player player) => new()
    {
        Rewards = player.Book.Claim(request.DragonId, request.Count),
        FamilyId = request.DragonId,
        Count = request.Count,
        OwnedDragons = player.Game.OwnedDragons,
        BookState = player.Game.BookState,
        UpdatedResources = player.Game.Resources,
    };
}
