/*
 * Runs a small battle scene in which either dragon can be made to cast. Build sets up the clipped
 * stage, gives each side its column of buttons and starts Opening, which casts once from each side
 * unasked. An ability button goes through Launch, which writes the ability into that side's Player
 * and then has the scene launch it; the other buttons change the dragon through Change or clear
 * the effects.
 */
using System.Collections;
using Kelvar.Engine;
using Kelvar.VFXTool;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>Two dragons that try the effects of abilities on each other, with a column of buttons for each.</summary>
internal sealed class EffectTestPage : GalleryPage
{
    private static readonly (string Name, string Look, VfxCastAnimation Cast)[] Abilities =
    [
        ("Fireball", "fireball_vfx", VfxCastAnimation.Fireball),
        ("Frost", "frost_vfx", VfxCastAnimation.Beam),
        ("Shield", "shield_vfx", VfxCastAnimation.Cast),
        ("Heal", "healing_vfx", VfxCastAnimation.Cast),
    ];

    private static readonly string[] Kinds = [.. DragonArt.Kinds];

    public override string Name => "effect-test";

    public override string Title => "Try the effects";

    public override float PictureAfter => 2.58f;

    public override void Build(Sheet sheet)
    {
        var window = sheet.Place("window", 576, 620, 1152, 860);
        window.GameObject.AddComponent<Clip>();
        var stage = new Sheet(window);
        stage.Picture("battle/scenes/forest", 576, 450);
        var scene = stage.Use<GameController>("EffectTest", 576, 430);
        AddButtons(sheet, scene, Target.Player, 300);
        AddButtons(sheet, scene, Target.Enemy, 852);
        scene.StartRoutine(Opening(scene));
    }

    /// <summary>
    /// The enemy's effect starts after 1 second and the player's after about 1.95, with whatever
    /// ability each side holds by then.
    /// </summary>
    private static IEnumerator Opening(GameController scene)
    {
        yield return new WaitForSeconds(1);
        scene.LaunchEffect(isPlayer: false);
        yield return new WaitForSeconds(0.95f);
        scene.LaunchEffect(isPlayer: true);
    }

    private static void AddButtons(Sheet sheet, GameController scene, Target team, float x)
    {
        var isPlayer = team == Target.Player;
        var side = isPlayer ? scene.Dragon1 : scene.Dragon2;
        // Shared by the calls of Add, each of which takes the next row: seven buttons from y 1150
        // down to 1150 + 132 * 6 = 1942.
        var row = 0;
        foreach (var (index, ability) in Abilities.Index())
        {
            Add("GreenButton", ability.Name, () => Launch(scene, side, team, index));
        }

        Add("RedButton", "Clear", () => scene.RemoveAllEffects(team));
        // The index itself keeps growing and only its remainder picks the kind, so the last kind
        // is followed by the first.
        Add("BlueButton", "Next dragon", () => Change(() => side.PlayerDragonAsset = AssetDatabase.GetDragon(Kinds[++side.PlayerIndexDragon % Kinds.Length])!));
        Add("BlueButton", "Next age", () => Change(() => side.PlayerDragonTier = (DragonTier)(((int)side.PlayerDragonTier + 1) % 4)));

        void Change(Action change)
        {
            change();
            scene.ReloadDragon(isPlayer);
        }

        void Add(string template, string text, Action click)
        {
            var button = sheet.Use<Button>(template, x, 1150 + (132 * row++));
            button.GetComponentsInChildren<Label>()[0].Text = text;
            button.Click.AddListener(click);
        }
    }

    private static void Launch(GameController scene, Player side, Target team, int index)
    {
        var look = AssetDatabase.GetAbilityVfx(Abilities[index].Look)!;
        (side.PlayerIndexAbility, side.PlayerBattleVfxAsset) = (index, look);
        (side.PlayerCastAnimation, side.PlayerAbilityForm) = (Abilities[index].Cast, look.AnimationType);
        // An effect meant for its caster stays with the same team; any other destination aims at
        // the opposite team, Enemy for Player and the reverse.
        side.TargetDragon = look.Destination == AbilityAnimationLocation.Caster ? team : team == Target.Player ? Target.Enemy : Target.Player;
        scene.LaunchEffect(team == Target.Player);
    }
}
