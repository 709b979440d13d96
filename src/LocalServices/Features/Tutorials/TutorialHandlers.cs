namespace Kelvar.LocalServices.Features;

/// <summary>Tells how far the player is in the tutorials, of which the content has none yet.</summary>
internal sealed class GetTutorialStatesHandler : PlayerCommandHandler<GetTutorialStatesRequest, GetTutorialStatesResponse>
{
    protected override GetTutorialStatesResponse Handle(GetTutorialStatesRequest request, Player player) =>
        new() { TutorialStateList = player.State.Tutorials };
}
