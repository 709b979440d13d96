/*
 * Shows a scrolling list of which only the rows in sight hold panels and cards. Show stores the
 * rows and gives their count to a virtual canvas, which reports an index as it comes into or goes
 * out of sight; the handler then borrows a row panel and its cards from two pools, or gives them
 * back. The entries themselves carry the references to what they borrowed, so Clear has to go
 * through the old rows before new ones replace them. Scrolling to a family works out a normalized
 * position and glides the last stretch in a routine.
 */
using System.Collections;
using Kelvar.Core;
using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The rows of the book. Only those in sight are made.</summary>
public sealed partial class BookOfDragonsListPanel : Component
{
    /// <summary>A long way is cut short: the book only glides over its last few rows.</summary>
    private const int RowsToGlide = 3;

    private readonly BusConnections _connections = new();

    [Authored] private BookOfDragonSpeciesPanel _rowTemplate;
    [Authored] private RectTransform _contentRoot;
    [Authored] private RectTransform _idleRoot;
    [Authored] private ScrollView _scroll;
    [Authored] private float _rowPitch = 480;
    [Authored] private AnimationCurve _scrollCurve;
    [Authored] private RewardsTooltip _rewardsTooltip;

    private List<SpeciesData> _rows = [];
    private Action<BodCard>? _setCard;
    private VirtualCanvas? _virtualCanvas;
    private Routine? _glide;

    /// <summary>
    /// A new panel starts inactive under the idle root, the same state in which Release puts it
    /// back.
    /// </summary>
    private GenericPool<BookOfDragonSpeciesPanel> RowPool => field ??= new(() => _rowTemplate.Instantiate(_idleRoot, active: false), 0);

    private LocalDragonCardPool CardPool => field ??= new(poolAction: card => card.Transform.SetParent(_idleRoot));

    /// <param name="setCard">Draws a dragon on its card, which is empty by then.</param>
    public void Show(List<SpeciesData> rows, Action<BodCard> setCard)
    {
        // Read before the refill and put back at the end, so that a list shown again stays where
        // the player had scrolled it.
        var position = _contentRoot.AnchoredPosition;
        Clear();
        (_rows, _setCard) = (rows, setCard);
        foreach (var card in rows.SelectMany(static row => row.BodCards))
        {
            DragonCardUI.PreparePortrait(card.DragonData);
        }

        if (_virtualCanvas == null)
        {
            _virtualCanvas = new VirtualCanvas(_contentRoot, _scroll.Transform);
            _virtualCanvas.SetElementSize(new(_contentRoot.Size.X, _rowPitch));
            _virtualCanvas.OnIndexVisibilityChanged += OnIndexVisibilityChanged;
        }

        _virtualCanvas.SetCount(rows.Count);
        // The layout is rebuilt first, so that the old position is put back on content that
        // already fits the new count.
        _contentRoot.RebuildLayout();
        _contentRoot.AnchoredPosition = position;
    }

    public void Clear()
    {
        _glide?.Stop();
        // Works through the present rows, so it must come before the list is emptied; their panels
        // would otherwise stay out of the pool.
        _rows.ForEach(Release);
        _rows = [];
        _virtualCanvas?.Clear();
        CardPool.ReleaseAll();
    }

    /// <summary>Goes to the family with the next reward.</summary>
    public void ScrollToNextClaimableDragon() => ScrollToTargetFamily(ApplicationFacade.GetModel<PlayerModel>().GetClaimableFamilies().FirstOrDefault()?.Id);

    /// <summary>Brings a family into the middle; without one the book opens at its beginning.</summary>
    public void ScrollToTargetFamily(string? familyId)
    {
        _glide?.Stop();
        _scroll.VerticalNormalizedPosition = 1;
        // How far the content can travel. Zero or less means that all rows fit, and since it is
        // also the divisor below, the glide needs it above zero.
        var room = _contentRoot.Size.Y - _scroll.Viewport.Size.Y;
        var index = _rows.FindIndex(row => row.Family.Id == familyId);
        // Index 0 is at the top already and -1 means no such family; both stay at the beginning,
        // set above.
        if (index > 0 && room > 0 && GameObject.ActiveInHierarchy)
        {
            // With a pitch of 480, a window of 1000 and a room of 3000, index 5 has its middle at
            // 2640 and so goes to 2140. The glide starts three rows earlier, at 700, which makes
            // it run from about 0.77 to 0.29, as 1 is the top.
            var to = Math.Clamp(((index + 0.5f) * _rowPitch) - (_scroll.Viewport.Size.Y / 2), 0, room);
            _glide = StartRoutine(Glide(1 - (Math.Max(to - (RowsToGlide * _rowPitch), 0) / room), 1 - (to / room)));
        }
    }

    /// <summary>The bubble belongs to a place in a row, which the wheel and the keys move without a touch.</summary>
    protected override void OnCreated() => _scroll.Changed.AddListener(_ => _rewardsTooltip.SetActive(false));

    protected override void OnEnabled()
    {
        _rewardsTooltip.SetActive(false);
        _virtualCanvas?.Enabled = true;
        // Connected at each enabling and disposed at each disabling, so the same object takes
        // connections again after its disposal.
        _connections.Connect(ApplicationFacade.GetEventBus<BookEventBus>().ShowTooltip, ShowTooltip);
    }

    protected override void OnDisabled()
    {
        _virtualCanvas?.Enabled = false;
        _connections.Dispose();
    }

    protected override void OnDestroyed() => _virtualCanvas?.Dispose();

    private void ShowTooltip(RectTransform anchor, Sprite? sprite, string amount)
    {
        _rewardsTooltip.SetSprite(sprite);
        _rewardsTooltip.SetText(amount);
        _rewardsTooltip.SnapTo(anchor);
    }

    /// <summary>The player's own hand on the list ends it.</summary>
    private IEnumerator Glide(float from, float to)
    {
        for (var time = 0f; time < _scrollCurve.Length && !_scroll.IsInHand;)
        {
            // Added before the curve is read, so a glide that runs out ends with a reading at or
            // past the end of the curve.
            time += FrameTime.DeltaTime;
            _scroll.VerticalNormalizedPosition = float.Lerp(from, to, _scrollCurve.Evaluate(time));
            yield return null;
        }
    }

    private void OnIndexVisibilityChanged(int index, VirtualCanvas.VirtualElement element)
    {
        if (index >= _rows.Count)
        {
            return;
        }

        var row = _rows[index];
        // Done for a row that comes into sight too, so that one reported twice doesn't take a
        // second panel and lose the first.
        Release(row);
        if (!element.CurrentlyVisible)
        {
            return;
        }

        var panel = row.SpeciesPanel = RowPool.Get();
        panel.Transform.SetParent(element.Transform);
        panel.GameObject.Active = true;
        panel.Initialize(row.Family);
        // Zip stops at the shorter side: with five dragons and four anchors the fifth gets no
        // card, and Release passes over it.
        foreach (var (entry, anchor) in row.BodCards.Zip(panel.CardAnchors))
        {
            entry.DragonCardUi = CardPool.Get();
            entry.DragonCardUi.PlaceUnder(anchor);
            _setCard!(entry);
        }
    }

    /// <summary>
    /// Does nothing for a row without a panel, so Clear can call it for rows that were never in
    /// sight.
    /// </summary>
    private void Release(SpeciesData row)
    {
        if (row.SpeciesPanel is not { } panel)
        {
            return;
        }

        foreach (var entry in row.BodCards.Where(static entry => entry.DragonCardUi != null))
        {
            CardPool.Pool(entry.DragonCardUi!);
            entry.DragonCardUi = null;
        }

        row.SpeciesPanel = null;
        panel.GameObject.Active = false;
        panel.Transform.SetParent(_idleRoot);
        RowPool.Pool(panel);
    }
}
