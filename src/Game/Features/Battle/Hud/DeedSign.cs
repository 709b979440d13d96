using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Tells what an ability does, by the glyph that those whom it reaches will wear. An enemy's has the star that counts his turns.</summary>
public sealed partial class DeedSign : Component
{
    [Authored] private Picture _rim;
    [Authored] private Sprite _rimOfEnemies;

    /// <summary>Behind the glyph, in the colours that the roles have on all other cards, so that no blow is taken for help at a glance.</summary>
    [Authored] private Picture _field;
    [Authored] private Color _colorOfStrikes;
    [Authored] private Color _colorOfHealing;
    [Authored] private Color _colorOfWeakening;
    [Authored] private Color _colorOfHelp;
    [Authored] private Picture _glyph;

    private Sprite? _rimOfTeam;

    public void Show(BattleDragonModel caster)
    {
        _rimOfTeam ??= _rim.Art;
        _rim.Art = caster.IsPlayer ? _rimOfTeam : _rimOfEnemies;
        _glyph.Art = BattleEffectIcon.FindGlyph(caster);
        _field.Enabled = caster.IsPlayer;
        _field.Color = BattleEffectIcon.FindDeed(caster) switch
        {
            var deed when deed.DoesDamage() => _colorOfStrikes,
            var deed when deed.IsHeal() => _colorOfHealing,
            var deed when deed.IsHostile() => _colorOfWeakening,
            _ => _colorOfHelp,
        };
    }
}
