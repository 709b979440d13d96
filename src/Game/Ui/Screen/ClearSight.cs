using System.Numerics;
using Kelvar.Battle;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// What the player may want to read, tap or look at on the screen as it is now. Whatever comes and goes by itself asks here where it hides the least
/// of that.
/// </summary>
public sealed class ClearSight
{
    /// <summary>Nobody sees what is fainter than this.</summary>
    private const float Faint = 0.3f;

    /// <summary>A way of that many units is as bad as a hidden strip of one unit's height and this width.</summary>
    private const float WidthOfWay = 12;

    /// <summary>In square units. Something larger can still be tapped when as much of it is hidden.</summary>
    private const float UsualButton = 20_000;

    /// <summary>In square units. A word that is smaller is missed as much.</summary>
    private const float UsualText = 12_000;

    /// <summary>A sentence rather takes a long way than hide part of who is spoken of.</summary>
    private const float WeightOfHead = 2;

    /// <summary>A sentence right across a dragon looks like a mistake, although its face can be seen.</summary>
    private const float WeightOfBody = 0.5f;

    private static readonly Vector2 _marker = new(210, 165);

    /// <summary>A dragon over the village with its wings, before its track makes it smaller.</summary>
    private static readonly Vector2 _flyer = new(480, 430);

    private readonly List<(Rect Place, float Weight)> _wanted = [];
    private readonly Vector2? _aim;

    /// <param name="aim">The button there is pointed at, and may be touched. Its text is still to be read.</param>
    public ClearSight(Vector2? aim = null)
    {
        _aim = aim;
        var screen = ApplicationFacade.GetModel<KelvarNavigationModel>();
        if ((screen.CurrentPopup?.Transform ?? screen.ContextRoot) is { } root)
        {
            Visit(root.GameObject, Whole);
        }

        if (screen is { CurrentPopup: null, CurrentView: RootExplorationView, ExplorationScene.SceneView.Marker: { GameObject.Active: true } marker })
        {
            Add(marker, new Rect(-_marker / 2, _marker), Whole);
        }

        if (screen is { CurrentPopup: null, CurrentView: HomeView, HomeScene.SceneView: var village })
        {
            foreach (var flight in village.Flights)
            {
                Add(flight, new Rect(-_flyer / 2, _flyer), Whole);
            }
        }

        if (screen is { CurrentPopup: null, CurrentView: BattleView view } && ApplicationFacade.TryGetManager<BattleManager>(out var battle))
        {
            foreach (var enemy in battle.BattleSystem.ActiveEnemyDragons.Select(static enemy => enemy.DragonInstance).OfType<BattleDragon>())
            {
                _wanted.Add((GetHead(enemy.Face), WeightOfHead));
                _wanted.Add((GetBody(enemy), WeightOfBody));
            }

            var badge = new Vector2(26, 8);
            foreach (var plate in view.Ui.Enemies.Plates.Where(static plate => !plate.Dragon.IsDown))
            {
                Add(plate.Transform, Rect.FromCorners(plate.Transform.Rect.Min - badge, plate.Transform.Rect.Max + badge), Whole);
                foreach (var sign in plate.Signs)
                {
                    Add(sign, sign.Rect, Whole);
                }
            }
        }
    }

    private static Rect Whole => new(-StageSpace.Size / 2, StageSpace.Size);

    /// <summary>For what is on its way there.</summary>
    public void KeepFree(Rect place) => _wanted.Add((place, 1));

    /// <summary>The nearest place at which something hides the least.</summary>
    /// <param name="place">Where it would be best.</param>
    /// <param name="lowest">Its lower edge never comes below this.</param>
    /// <param name="highest">Its upper edge never comes above this.</param>
    /// <param name="aside">How far it may go to a side.</param>
    public Rect FindPlace(Rect place, float lowest, float highest, float aside = 0)
    {
        const int step = 8;
        const int stepAside = 52;
        place = place with { Min = place.Min with { Y = Math.Max(Math.Min(place.Min.Y, highest - place.Height), lowest) } };
        var (best, least) = (place, GetHidden(place));
        for (var top = highest; top - place.Height >= lowest; top -= step)
        {
            for (var shift = -aside; shift <= aside; shift += stepAside)
            {
                var tried = place with { Min = new Vector2(place.Min.X + shift, top - place.Height) };
                var cost = GetHidden(tried) + (WidthOfWay * (MathF.Abs(tried.Max.Y - place.Max.Y) + MathF.Abs(shift)));
                if (cost < least)
                {
                    (best, least) = (tried, cost);
                }
            }
        }

        return best;
    }

    /// <summary>How much of all that something would hide there, in square units. Its own part beyond the edge of the screen counts too.</summary>
    public float GetHidden(Rect place) => _wanted.Sum(wanted => GetArea(Share(place, wanted.Place)) * wanted.Weight) + GetArea(place) - GetArea(Share(place, Whole));

    private static float GetArea(Rect place) => place.Width * place.Height;

    /// <summary>With its horns, crest and snout, and the way that it moves while something lies there.</summary>
    private static Rect GetHead(Rect face)
    {
        const float share = 0.3f;
        var around = face.Size * share;
        return Rect.FromCorners(face.Min - around with { Y = 0 }, face.Max + around);
    }

    /// <summary>Without wings and tail.</summary>
    private static Rect GetBody(BattleDragon dragon)
    {
        const float share = 0.4f;
        var size = dragon.Extent * share;
        return new Rect(StageSpace.ToStage(dragon.HitPosition) - (size / 2), size);
    }

    private static Rect OnStage(RectTransform place, Rect part)
    {
        var (one, other) = (StageSpace.ToStage(place.TransformPoint(new Vector3(part.Min, 0))), StageSpace.ToStage(place.TransformPoint(new Vector3(part.Max, 0))));
        return Rect.FromCorners(Vector2.Min(one, other), Vector2.Max(one, other));
    }

    private static Rect Share(Rect one, Rect other)
    {
        var min = Vector2.Max(one.Min, other.Min);
        return Rect.FromCorners(min, Vector2.Max(min, Vector2.Min(one.Max, other.Max)));
    }

    private void Add(RectTransform place, Rect part, Rect clip, float weight = 1) => _wanted.Add((Share(OnStage(place, part), clip), weight));

    private void Visit(GameObject node, Rect clip)
    {
        if (!node.Active || node.GetComponent<CanvasGroup>() is { Alpha: < Faint } || node.GetComponent<FloatingNotification>() is not null)
        {
            return;
        }

        if (node.GetComponent<IClip>() is not null)
        {
            clip = Share(clip, OnStage(node.Transform, node.Transform.Rect));
        }

        if (node.GetComponent<Label>() is { Text.Length: > 0, Enabled: true } label)
        {
            Add(node.Transform, label.Letters, clip, Math.Max(1, UsualText / Math.Max(GetArea(label.Letters), 1)));
        }

        if (node.GetComponent<Picture>() is { Art.Name: var art } && art.StartsWith("ui/ribbon", StringComparison.Ordinal))
        {
            Add(node.Transform, node.Transform.Rect, clip);
        }

        if (node.GetComponent<PersonFace>() is not null || node.GetComponent<BattlePortrait>() is not null)
        {
            Add(node.Transform, node.Transform.Rect, clip);
        }
        else if (node.GetComponent<Button>() is { Interactable: true } && OnStage(node.Transform, node.Transform.Rect) is var button && !(_aim is { } aim && button.Contains(aim)))
        {
            Add(node.Transform, node.Transform.Rect, clip, Math.Min(1, UsualButton / GetArea(button)));
        }

        foreach (var child in node.Transform.Children)
        {
            Visit(child.GameObject, clip);
        }
    }
}
