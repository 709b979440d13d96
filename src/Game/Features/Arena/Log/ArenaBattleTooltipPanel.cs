using Kelvar.Engine;

namespace Kelvar;

/// <summary>Explains one of the two columns of an arena battle's log.</summary>
public sealed partial class ArenaBattleTooltipPanel : Component
{
    [Authored] private GameObject _damageRoot;
    [Authored] private GameObject _healthRoot;

    public void Show(bool showDamage) => (_damageRoot.Active, _healthRoot.Active) = (showDamage, !showDamage);
}
