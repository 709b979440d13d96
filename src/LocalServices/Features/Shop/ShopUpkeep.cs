namespace Kelvar.LocalServices.Features;

internal sealed class ShopUpkeep : IPlayerUpkeep
{
    public void Apply(Player player) => player.Shop.Restock();
}
