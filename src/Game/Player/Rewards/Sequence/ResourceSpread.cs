/*
 * Lays out several resource cards in centred rows, pops them up one by one, then sends each to its
 * counter. The constructor takes the cards from the pool and fixes their common scale, which Deal
 * and Fly both build on. Deal and Fly are coroutines that may overlap: Fly raises a flag that ends
 * Deal at its next step. Each Flight then moves one card until it has arrived. Cards that arrive
 * are only hidden, not given back to the pool.
 */
using System.Collections;
using System.Numerics;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Resources that are shown side by side and leave together, each for the counter where it belongs.</summary>
internal sealed class ResourceSpread
{
    private const float Width = 460;
    private const int MostRows = 3;
    private const float LargestScale = 0.85f;
    private const float SecondsBetween = 0.06f;
    private const float PopSeconds = 0.24f;
    private static readonly Vector2 _cell = new(218, 262);

    private readonly List<(RewardSequenceResource Resource, ResourceCardUI Card)> _cards;
    private readonly float _scale;
    private bool _leaves;

    public ResourceSpread(List<RewardSequenceResource> resources, LocalResourceCardPool pool)
    {
        _cards = resources.ConvertAll(resource => (resource, pool.Get()));
        // Four cards make a square; otherwise there are up to three columns, and more only when
        // three rows can't hold all. So 5 cards give 3 columns and 2 rows, and 10 give 4 columns
        // and 3 rows. The list must not be empty, or the row count divides by zero.
        var columns = _cards.Count == 4 ? 2 : Math.Max(Math.Min(_cards.Count, 3), (_cards.Count + MostRows - 1) / MostRows);
        _scale = Math.Min(Width / (columns * _cell.X), LargestScale);
        var rows = (_cards.Count + columns - 1) / columns;
        foreach (var (index, (resource, card)) in _cards.Index())
        {
            var (row, column) = Math.DivRem(index, columns);
            var inRow = Math.Min(columns, _cards.Count - (row * columns));
            card.SetCard(resource.Type, resource.Whole, resource.IsFull, locked: false);
            // Centres each row by its own length: with 5 cards the second row holds two, at -0.5
            // and 0.5 cells.
            card.Transform.AnchoredPosition = new Vector2(column - ((inRow - 1) / 2f), ((rows - 1) / 2f) - row) * _cell * _scale;
            card.Transform.LocalScale = Vector3.One * _scale;
        }
    }

    /// <summary>Each card pops up a moment after the one before it.</summary>
    public IEnumerator Deal()
    {
        for (var time = 0f; !_leaves && time < PopSeconds + (_cards.Count * SecondsBetween); time += FrameTime.SteadyDeltaTime)
        {
            SetScale(index => Easing.Apply(Ease.OutBack, Math.Clamp((time - (index * SecondsBetween)) / PopSeconds, 0, 1)));
            yield return null;
        }

        // Long frames can end the loop before the last card is at full size. Once Fly has begun,
        // the scale belongs to the flights.
        if (!_leaves)
        {
            SetScale(static _ => 1);
        }
    }

    /// <summary>What has no counter on the screen vanishes where it lies.</summary>
    public IEnumerator Fly(Func<RewardSequenceResource, RectTransform?> getTarget, float seconds, AnimationCurve easing, AnimationCurve scaling)
    {
        _leaves = true;
        // Must come before the flights are made, because each records its card's scale as the one
        // to start from, and a card may still be popping up.
        SetScale(static _ => 1);
        var flights = _cards.ConvertAll(shown => new Flight(shown.Resource, shown.Card, getTarget(shown.Resource)?.Position));
        var time = 0f;
        while (flights.Exists(static flight => !flight.HasArrived))
        {
            time += FrameTime.DeltaTime;
            foreach (var (index, flight) in flights.Index())
            {
                flight.Move(Math.Clamp((time - (index * SecondsBetween)) / seconds, 0, 1), easing, scaling);
            }

            yield return null;
        }
    }

    private void SetScale(Func<int, float> share)
    {
        foreach (var (index, (_, card)) in _cards.Index())
        {
            card.Transform.LocalScale = Vector3.One * _scale * share(index);
        }
    }

    private sealed class Flight(RewardSequenceResource resource, ResourceCardUI card, Vector3? target)
    {
        private readonly Vector3 _start = card.Transform.Position;
        private readonly Vector3 _scale = card.Transform.LocalScale;

        public bool HasArrived { get; private set; }

        public void Move(float t, AnimationCurve easing, AnimationCurve scaling)
        {
            // Later cards keep the loop running, and without this the counter would be told again
            // in each frame.
            if (HasArrived)
            {
                return;
            }

            card.Transform.Position = Vector3.Lerp(_start, target ?? _start, easing.Evaluate(t));
            card.Transform.LocalScale = _scale * (target == null ? 1 - t : scaling.Evaluate(t));
            if (t >= 1)
            {
                HasArrived = true;
                card.GameObject.Active = false;
                ApplicationFacade.GetEventBus<NavigationEventBus>().ForceTopBarResourceUpdate.Invoke(resource.Type);
            }
        }
    }
}
