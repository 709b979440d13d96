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
    /// <summary>Whatever is said keeps that far from the edge of the screen.</summary>
    public const float Margin = 24;

    /// <summary>Nobody sees what is fainter than this.</summary>
    private const float Faint = 0.3f;

    /// <summary>A way of that many units is as bad as a hidden strip of one unit's height and this width.</summary>
    public const float WidthOfWay = 12;

    /// <summary>In square units. Something larger can still be tapped when as much of it is hidden.</summary>
    private const float UsualButton = 20_000;

    /// <summary>In square units. A word that is smaller is missed as much.</summary>
    private const float UsualText = 12_000;

    /// <summary>A sentence rather takes a long way than hide part of who is spoken of.</summary>
    private const float WeightOfFace = 2;

    /// <summary>Horns, a crest or the tip of a snout are missed less.</summary>
    private const float WeightOfHead = 0.5f;

    /// <summary>A sentence right across a dragon looks like a mistake, although its face can be seen.</summary>
    private const float WeightOfBody = 0.5f;

    /// <summary>They fill only part of the room that a whole figure takes.</summary>
    private const float WeightOfWings = 0.25f;

    /// <summary>A finger on the word of a button hides what the player is to tap. The number of a battle on the map tells him less than its reward beside it.</summary>
    private const float WeightOfAim = 4;

    /// <summary>Two notes on each other look like a mistake, also where both can be read.</summary>
    public const float WeightOfPaper = 8;

    private static readonly Vector2 _marker = new(210, 165);

    /// <summary>A dragon over the village with its wings, and the way that it flies while something lies there, before its track makes it smaller.</summary>
    private static readonly Vector2 _flyer = new(560, 500);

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

        if (screen.CurrentTopBanner is { GameObject.Active: true } banner && banner.GetComponentInChildren<BannerNotificationComponentBlock>() is { } news)
        {
            KeepFree(news.Place, WeightOfPaper);
        }

        if (aim is null && screen.GetView<FtueView>()?.Pointing is { } pointing)
        {
            KeepFree(pointing.Hand, WeightOfPaper);
            KeepFree(pointing.Hole, WeightOfPaper);
        }

        if (screen is { CurrentPopup: null, CurrentView: RootExplorationView, ExplorationScene.SceneView.Marker: { GameObject.Active: true } marker })
        {
            Add(marker, new Rect(-_marker / 2, _marker), Whole);
        }

        if (screen is { CurrentPopup: null, CurrentView: HomeView, HomeScene.SceneView: var village })
        {
            foreach (var flight in village.Flights.Concat(village.AlphaTrack is { } alpha ? [alpha] : []))
            {
                Add(flight, new Rect(-_flyer / 2, _flyer), Whole, WeightOfFace);
            }
        }

        if (screen is { CurrentPopup: null, CurrentView: NurturingView { Figure: { } figure } })
        {
            Add(figure.Transform, figure.GetPaintedArea("head"), Whole, WeightOfFace);
        }

        if (screen is { CurrentPopup: null, CurrentView: BattleView view } && ApplicationFacade.TryGetManager<BattleManager>(out var battle))
        {
            foreach (var enemy in battle.BattleSystem.ActiveEnemyDragons.Select(static enemy => enemy.DragonInstance).OfType<BattleDragon>())
            {
                _wanted.Add((GetFace(enemy), WeightOfFace));
                _wanted.Add((enemy.GetReach(enemy.Head), WeightOfHead));
                _wanted.Add((GetBody(enemy), WeightOfBody));
                _wanted.Add((enemy.Figure, WeightOfWings));
            }

            var badge = new Vector2(26, 8);
            var standing = view.Ui.Enemies.Plates.Where(static plate => !plate.Dragon.IsDown);
            var target = battle.Interactable ? battle.FindMark() : null;
            foreach (var plate in standing)
            {
                Add(plate.Transform, Rect.FromCorners(plate.Transform.Rect.Min - badge, plate.Transform.Rect.Max + badge), Whole);
                if (plate.Dragon.Model == target)
                {
                    KeepFree(plate.TopOfFocus);
                }
            }

            foreach (var sign in standing.Concat<BattleCharacterUI>(view.Ui.Team.Cards).SelectMany(static wearer => wearer.Signs))
            {
                // One that has just come is still to pop up.
                Add(sign.Parent!, new Rect(new Vector2(sign.LocalPosition.X, sign.LocalPosition.Y) + sign.Rect.Min, sign.Rect.Size), Whole);
            }
        }
    }

    private static Rect Whole => new(-StageSpace.Size / 2, StageSpace.Size);

    /// <summary>For what is on its way there.</summary>
    public void KeepFree(Rect place, float weight = 1) => _wanted.Add((place, weight));

    /// <summary>The nearest place at which something hides the least.</summary>
    /// <param name="place">Where it would be best.</param>
    /// <param name="lowest">Its lower edge never comes below this.</param>
    /// <param name="highest">Its upper edge never comes above this.</param>
    /// <param name="aside">How far it may go to a side.</param>
    /// <param name="widthOfWay">Less for what needn't stay near its first place.</param>
    public Rect FindPlace(Rect place, float lowest, float highest, float aside = 0, float widthOfWay = WidthOfWay)
    {
        const int step = 8;
        const int stepAside = 52;
        place = place with { Min = place.Min with { Y = Math.Max(Math.Min(place.Min.Y, highest - place.Height), lowest) } };
        var (best, least) = (place, GetHidden(place));

        // A word that is cut at the edge is worse than one that hides something.
        var (toLeft, toRight) = (Math.Min(Whole.Min.X + Margin - place.Min.X, 0), Math.Max(Whole.Max.X - Margin - place.Max.X, 0));
        for (var top = highest; top - place.Height >= lowest; top -= step)
        {
            for (var way = -aside; way < aside + stepAside; way += stepAside)
            {
                var shift = Math.Clamp(Math.Min(way, aside), toLeft, toRight);
                var tried = place with { Min = new Vector2(place.Min.X + shift, top - place.Height) };
                var cost = GetHidden(tried) + (widthOfWay * (MathF.Abs(tried.Max.Y - place.Max.Y) + MathF.Abs(shift)));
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

    /// <summary>With the way that it moves while something lies there.</summary>
    private static Rect GetFace(BattleDragon dragon)
    {
        const float share = 0.3f;
        var (face, way) = (dragon.GetReach(dragon.Face), new Vector2(dragon.Face.Width * share, 0));
        return Rect.FromCorners(face.Min - way, face.Max + way);
    }

    /// <summary>Without wings and tail.</summary>
    private static Rect GetBody(BattleDragon dragon)
    {
        const float share = 0.4f;
        var size = dragon.Extent * share;
        return new Rect(StageSpace.ToStage(dragon.HitPosition) - (size / 2), size);
    }

    private static Rect Share(Rect one, Rect other)
    {
        var min = Vector2.Max(one.Min, other.Min);
        return Rect.FromCorners(min, Vector2.Max(min, Vector2.Min(one.Max, other.Max)));
    }

    private void Add(RectTransform place, Rect part, Rect clip, float weight = 1) => _wanted.Add((Share(StageSpace.ToStage(place, part), clip), weight));

    private void Visit(GameObject node, Rect clip)
    {
        if (!node.Active || node.GetComponent<CanvasGroup>() is { Alpha: < Faint } || node.GetComponent<FloatingNotification>() is not null)
        {
            return;
        }

        if (node.GetComponent<IClip>() is not null)
        {
            clip = Share(clip, StageSpace.ToStage(node.Transform, node.Transform.Rect));
        }

        if (node.GetComponent<Label>() is { Text.Length: > 0, Enabled: true } label)
        {
            var saysWhatToTap = _aim is { } middle && label.Text.Any(char.IsLetter) && StageSpace.ToStage(node.Transform, label.Letters).Contains(middle);
            Add(node.Transform, label.Letters, clip, Math.Max(1, UsualText / Math.Max(GetArea(label.Letters), 1)) * (saysWhatToTap ? WeightOfAim : 1));
        }

        if (node.GetComponent<Picture>() is { Art.Name: var art } && art.StartsWith("ui/ribbon", StringComparison.Ordinal))
        {
            Add(node.Transform, node.Transform.Rect, clip);
        }

        // A dragon's stars say as much as a word.
        if (node.GetComponent<PersonFace>() is not null || node.GetComponent<BattlePortrait>() is not null || node.Transform.Parent?.GameObject.GetComponent<StarTierComponentBlock>() is not null)
        {
            Add(node.Transform, node.Transform.Rect, clip);
        }
        else if (node.GetComponent<Button>() is { Interactable: true } && StageSpace.ToStage(node.Transform, node.Transform.Rect) is var button && !(_aim is { } aim && button.Contains(aim)))
        {
            Add(node.Transform, node.Transform.Rect, clip, Math.Min(1, UsualButton / GetArea(button)));
        }

        foreach (var child in node.Transform.Children)
        {
            Visit(child.GameObject, clip);
        }
    }
}
