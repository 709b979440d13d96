/*
 * Selects the list that GetTypes returns; Scales has none there.
 */
namespace Kelvar.Data;

public enum ResourceGroup
{
    Invalid = -1,
    Currency = 0,
    Egg = 1,
    Energy = 2,
    Scales = 3,
}
