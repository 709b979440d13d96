/*
 * Places one anchor for each dragon at the same spot and lets one of them be seen at a time. While
 * no move runs, OnFrame counts the wait and then calls Turn, as a long enough swipe does too. Turn
 * sets up a Move, and Advance carries it on each frame until Rest clears it and starts the wait
 * anew. Halfway, _currentDragonIndex passes to the coming dragon and DragonChanged is raised.
 */
using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The stage on which the dragons of a draw take turns, each under the sky of its colour. A swipe brings the next at once.</summary>
public sealed partial class GachaStage : Component, IDragHandler, IEndDragHandler
{
    private const string DefaultAnimName = "Default";
    private const float SwipeLength = 100;

    private readonly List<GachaDragonAnchor> _dragonInstances = [];

    [Authored] private RectTransform _dragonAnchors;
    [Authored] private GachaDragonAnchor _gachaDragonTemplate;

    /// <summary>How far to the side a dragon is out of sight.</summary>
    [Authored] private float _wings;
    [Authored] private AnimationCurve _easeIn;
    [Authored] private AnimationCurve _easeOut;
    [Authored] private float _animTime;
    [Authored] private float _waitTime;
    [Authored, AnimationNeeds(States = [DefaultAnimName])] private AnimationPlayer _stageAnimation;

    /// <summary>In the order of the classes of dragons.</summary>
    [Authored] private Sprite[] _skies = [];
    [Authored] private Picture _sky;
    [Authored] private Picture _nextSky;

    /// <summary>What takes the light colour of the dragon's class.</summary>
    [Authored] private Graphic[] _lights = [];

    private int _currentDragonIndex;
    private float _waitTimer;
    private Move? _move;

    /// <summary>Halfway through a move, when the next dragon takes the front.</summary>
    public event Action? DragonChanged;

    /// <summary>
    /// Null while the stage is empty, as the index then finds no element.
    /// </summary>
    public DragonData? CurrentDragon => _dragonInstances.ElementAtOrDefault(_currentDragonIndex)?.DragonData;

    public void Fill(IEnumerable<string> dragonIds)
    {
        Clear();
        // An id without a dragon gives null, which OfType drops, so there can be fewer anchors
        // than ids.
        foreach (var dragon in dragonIds.Select(DragonDatabase.Get().GetDragonById).OfType<DragonData>())
        {
            var anchor = _gachaDragonTemplate.Instantiate(_dragonAnchors);
            anchor.LoadDragon(dragon);
            _dragonInstances.Add(anchor);
        }

        Rest();
    }

    public void Clear()
    {
        _dragonAnchors.DestroyChildren();
        _dragonInstances.Clear();
        (_currentDragonIndex, _move) = (0, null);
    }

    /// <summary>Ends a move, and begins the wait for the next.</summary>
    public void Rest()
    {
        // Called in mid-move, this snaps to whichever dragon holds the index: the going one before
        // the halfway point, the coming one after it.
        _move = null;
        _waitTimer = 0;
        _nextSky.GameObject.Active = false;
        foreach (var (index, anchor) in _dragonInstances.Index())
        {
            (anchor.GameObject.Active, anchor.Transform.AnchoredPosition) = (index == _currentDragonIndex, Vector2.Zero);
        }

        if (CurrentDragon is { } dragon)
        {
            // The number of the class is the index, so _skies needs an entry for each class that
            // can appear.
            _sky.Art = _skies[(int)dragon.ClassType];
            SetLight(LightOf(dragon));
        }
    }

    void IDragHandler.OnDrag(PointerEvent pointer)
    {
    }

    void IEndDragHandler.OnEndDrag(PointerEvent pointer)
    {
        // Pressed at 600 and let go at 480 makes -120, which brings the next dragon. A way of
        // exactly 100 is too short.
        if (pointer.Position.X - pointer.PressPosition.X is < -SwipeLength or > SwipeLength)
        {
            Turn(pointer.Position.X > pointer.PressPosition.X ? -1 : 1);
        }
    }

    protected override void OnFrame()
    {
        if (_move != null)
        {
            Advance(_move);
        }
        else if ((_waitTimer += FrameTime.DeltaTime) >= _waitTime)
        {
            Turn(1);
        }
    }

    private static Color LightOf(DragonData dragon) => Swatches.DragonClasses.GetPalette(dragon.ClassType).GetSwatch("Gacha_Glow");

    private void SetLight(Color color)
    {
        foreach (var light in _lights)
        {
            // Each light keeps its own alpha, and just the hue changes.
            light.Color = color.WithAlpha(light.Color.A);
        }
    }

    /// <param name="way">1 brings the next dragon from the right, -1 the previous one from the left.</param>
    private void Turn(int way)
    {
        // A swipe during a move is dropped, not queued, and a lone dragon has nothing to change
        // places with.
        if (_move != null || _dragonInstances.Count < 2)
        {
            return;
        }

        // Adding the count keeps the remainder from going negative. Of three dragons, -1 from
        // index 0 gives (0 - 1 + 3) % 3 = 2, and 1 from index 2 gives 6 % 3 = 0.
        var next = (_currentDragonIndex + way + _dragonInstances.Count) % _dragonInstances.Count;
        _move = new Move(_dragonInstances[_currentDragonIndex], _dragonInstances[next], next, way * _wings);
        _nextSky.Art = _skies[(int)_move.Coming.DragonData.ClassType];
        _move.Coming.GameObject.Active = _nextSky.GameObject.Active = true;
        _stageAnimation.Play(DefaultAnimName);
        // Rest left the coming dragon in the middle. Without this first step it would stand there
        // for a frame before it jumps to the side.
        Advance(_move);
    }

    private void Advance(Move move)
    {
        move.Progress += FrameTime.DeltaTime / _animTime;
        var (coming, going) = (Math.Clamp(_easeIn.Evaluate(move.Progress), 0, 1), Math.Clamp(_easeOut.Evaluate(move.Progress), 0, 1));
        // With a distance of 800 and both curves at 0.25, the coming dragon is at 600 and the
        // going one at -200. A negative distance mirrors both.
        move.Coming.Transform.AnchoredPosition = new Vector2(move.Distance * (1 - coming), 0);
        move.Going.Transform.AnchoredPosition = new Vector2(-move.Distance * going, 0);
        _nextSky.Color = Color.White.WithAlpha(coming);
        SetLight(Color.Lerp(LightOf(move.Going.DragonData), LightOf(move.Coming.DragonData), coming));
        // The index differs just until it is taken over here, so the event is raised once in a
        // move. It is set first because listeners read CurrentDragon.
        if (move.Progress >= 0.5f && _currentDragonIndex != move.Index)
        {
            _currentDragonIndex = move.Index;
            DragonChanged?.Invoke();
        }

        // Has to follow the takeover above: after a very long frame both happen in one call, and
        // Rest shows the dragon at the current index.
        if (move.Progress >= 1)
        {
            Rest();
        }
    }

    private sealed record Move(GachaDragonAnchor Going, GachaDragonAnchor Coming, int Index, float Distance)
    {
        public float Progress { get; set; }
    }
}
