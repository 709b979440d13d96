using Ombrel.Match3Engine;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <summary>One live effect, on a dragon or on a cell of the board. Its behaviours do the work when a trigger reaches it.</summary>
public sealed partial class EffectLogic : ITickable, IBoardViewProvider
{
    // Replaced when they change, never written to: a trigger that is running keeps those that it began with.
    private IBehaviourLogic[] _behaviours;
    private IBehaviourLogic[] _unlockedBehaviours = [];
    private CellCoord _boardRecipientCoordinates;

    public EffectLogic(EffectModel model, List<IBehaviourLogic> behaviours)
    {
        Model = model;
        TracksTile = model.Data.TrackTile;
        _behaviours = [.. behaviours];
        foreach (var behaviour in _behaviours)
        {
            behaviour.InitializeParentEffect(this);
        }

        UpdateBehavioursCache();
    }

    public EffectModel Model { get; }

    /// <summary>The effect has received its cast once; it never does again.</summary>
    public bool CastTriggerFlag { get; set; }

    public EffectVisualType EffectVisualFlag { get; init; }

    public BattleDragonModel? DragonRecipient { get; set; }

    /// <summary>The cell the effect sits on. Only effects that follow their tile can be moved.</summary>
    public CellCoord BoardRecipientCoordinates
    {
        get => _boardRecipientCoordinates;
        set => _boardRecipientCoordinates = TracksTile ? value : _boardRecipientCoordinates;
    }

    public bool TracksTile { get; private set; }

    /// <summary>The tile of the effect is gone; the tile that takes its place will carry it.</summary>
    public bool IsOrphaned { get; set; }

    /// <summary>Asked once, when the effect is done.</summary>
    public BattleActionFactory<EffectLogic> EffectDoneFactory { get; } = new();

    public IBoardEffectView? EffectView { get; private set; }

    public int Duration => Model.Duration;

    /// <summary>A live effect made from a template, which stays as it is.</summary>
    public static EffectLogic FromModel(EffectModel template)
    {
        var model = template.DeepCopy();
        using var behaviours = ListPool.GetList<IBehaviourLogic>();
        foreach (var behaviourModel in model.BehaviourModels)
        {
            if (BattleUtil.CreateBehaviour(behaviourModel, model) is { } behaviour)
            {
                behaviours.Add(behaviour);
            }
        }

        return new EffectLogic(model, behaviours);
    }

    public void InitializeBoardCoordinates(CellCoord coordinates) => _boardRecipientCoordinates = coordinates;

    public void SetEffectView(IBoardEffectView view)
    {
        EffectView = view;
        EffectDoneFactory.Register(EndView);
    }

    /// <summary>The effect stays in its cell while its tile leaves.</summary>
    public void Orphan()
    {
        IsOrphaned = true;
        TracksTile = false;
        EffectView?.RemoveTransformTracking();
    }

    /// <summary>Whether a projectile from the cell cannot pass: the effect stands in its column, on its way up.</summary>
    public bool IsBlockingProjectile(int x, int y) =>
        Model.Data.BlockProjectile && x == BoardRecipientCoordinates.x && y >= BoardRecipientCoordinates.y;

    /// <summary>An effect of its own with the same cell. It starts afresh and belongs to nobody yet.</summary>
    public EffectLogic DeepCopy()
    {
        using var behaviours = ListPool.GetList<IBehaviourLogic>();
        foreach (var behaviour in _behaviours)
        {
            behaviours.Add(behaviour.DeepCopy());
        }

        var copy = new EffectLogic(Model.DeepCopy(), behaviours) { CastTriggerFlag = CastTriggerFlag };
        copy.InitializeBoardCoordinates(BoardRecipientCoordinates);
        return copy;
    }
}
