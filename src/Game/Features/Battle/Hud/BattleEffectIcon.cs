using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The icon of one kind of effect: a glyph in a holder that tells whether it helps or harms.</summary>
public sealed partial class BattleEffectIcon : Component
{
    [Authored] private Picture _container;
    [Authored] private Picture _icon;
    [Authored] private Picture? _movesBadge;
    [Authored] private Label? _movesText;

    private int _moves;

    /// <summary>An effect that counts against one class only has that class's colour.</summary>
    public static Color GetContainerColor(DragonBehaviourType type) =>
        type.IsClassRelevant() ? Swatches.DragonClasses.GetAbilityTextMain(type.GetTargetedClass()) : Color.White;

    public static void PrepareArt(DragonBehaviourType type)
    {
        var (container, icon) = LoadArt(type);
        foreach (var art in new[] { container, icon }.OfType<Sprite>())
        {
            Sprites.Prepare(art);
        }
    }

    public void SetupFromBehaviour(DragonBehaviourType type)
    {
        (_container.Art, _icon.Art) = LoadArt(type);
        _container.Color = GetContainerColor(type).WithAlpha(_container.Color.A);
    }

    /// <summary>For how many more moves it lasts; nothing for 0. Whatever is renewed pops up once more.</summary>
    public void ShowMoves(int moves)
    {
        if (moves > _moves && _moves > 0)
        {
            GetComponent<AnimationPlayer>()?.Play();
        }

        _moves = moves;
        _movesBadge?.GameObject.Active = moves > 0;
        _movesText?.Text = Numbers.Write(moves);
    }

    private static (Sprite? Container, Sprite? Icon) LoadArt(DragonBehaviourType type) =>
        AssetDatabase.GetBattleEffectIcon(type) is { } asset ? (asset.ContainerSprite.LoadSync(), asset.IconSprite.LoadSync()) : default;
}
