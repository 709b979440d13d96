using System.Numerics;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Shows an effect that sits on a cell: how it rests, how it reacts and how it ends. It goes along with its tile, if it has one.</summary>
public partial class BoardEffectView : Component, IBoardEffectView
{
    [Authored] private GameObject? _rest;

    /// <summary>Takes the place of the resting look for a moment.</summary>
    [Authored] private AnimatedEffectView? _reaction;
    [Authored] private AnimatedEffectView _end;

    /// <summary>Counts the moves for which it still lasts, where nothing else tells them.</summary>
    [Authored] private Label? _moves;

    private BoardBattleEffectVfxAsset _vfxAssetData = null!;
    private GridView _gridView = null!;
    private BattleProjectilesLayer _layer = null!;
    private int? _tileUid;
    private Vector2? _lastPlace;
    private TileType? _tileType;

    public EffectLogic Effect { get; private set; } = null!;

    public bool IsEnding { get; private set; }

    public string Explanation => _vfxAssetData.Explanation;

    public Sprite? Icon => _vfxAssetData.Icon.LoadSync();

    /// <summary>For how many more moves it lasts as far as that has been shown. None if it doesn't end by itself.</summary>
    public int MovesLeft { get; private set; }

    public void InitializeView(BoardEffectArrival arrival, BoardBattleEffectVfxAsset asset, GridView gridView, BattleProjectilesLayer layer)
    {
        Effect = arrival.Effect;
        _vfxAssetData = asset;
        _gridView = gridView;
        _layer = layer;
        Effect.SetEffectView(this);
        foreach (var part in GetComponentsInChildren<AnimatedEffectView>(includeInactive: true))
        {
            part.SetBackLayer(BattleLayer.BehindTiles);
        }

        MoveTo(arrival);
        InternalPostInitialize();
        ShowMoves(Effect.Duration);
        Play(asset.CreateSfx);
    }

    /// <summary>Takes the place and the tile that the effect has at the moment of the record.</summary>
    public void MoveTo(BoardEffectArrival arrival)
    {
        (_tileUid, _lastPlace) = (arrival.TileUid, null);
        Transform.AnchoredPosition = _gridView.GetPlace(arrival.Cell);
    }

    /// <summary>Lets its tile sway.</summary>
    public void PointOut() => _gridView.FindTileView(_tileUid)?.PlayHintAnimation();

    public void DiminishEffect(int durabilityRemoved, int totalDurability)
    {
        if (IsShown)
        {
            ForceEffectState(durabilityRemoved, totalDurability);
            React();
            Play(_vfxAssetData.HitSfx);
        }
    }

    public void ForceEffectState(int durabilityRemoved, int totalDurability)
    {
        if (IsShown)
        {
            InternalDiminish(durabilityRemoved, totalDurability);
            ShowMoves(totalDurability - durabilityRemoved);
        }
    }

    public void DestroyEffect(Action onDone)
    {
        ExpireEffect();
        OnDestroyEffect(onDone);
    }

    public void ExpireEffect()
    {
        if (!IsShown)
        {
            return;
        }

        (IsEnding, _tileUid) = (true, null);
        _rest?.Active = false;
        _reaction?.GameObject.Active = false;
        _end.GameObject.Active = true;
        _end.ExecuteOnAnimEnd(_ => GameObject.Destroy());
        PlayExpiration();
        Play(_vfxAssetData.DestroySfx);
    }

    public virtual void OnTrigger(TriggerType trigger)
    {
        if (this.IsAlive && trigger != TriggerType.AbilityCast)
        {
            React();
        }
    }

    public void OnToggled(bool isActive)
    {
        if (IsShown)
        {
            ShowToggle(isActive);
            Play(_vfxAssetData.InteractSfx);
        }
    }

    /// <summary>The battle says so ahead of the screen: the view still goes with its tile as far as the cell in which it stays.</summary>
    public void RemoveTransformTracking() => _lastPlace = _gridView.GetPlace(Effect.BoardRecipientCoordinates);

    /// <summary>Shows whether the effect is switched on.</summary>
    public virtual void ShowToggle(bool isActive)
    {
    }

    protected BattleProjectilesLayer Layer => _layer;

    private bool IsShown => this.IsAlive && !IsEnding;

    protected virtual void InternalPostInitialize() => InternalDiminish(0, Effect.Duration);

    protected virtual void InternalDiminish(int durabilityRemoved, int totalDurability)
    {
    }

    protected virtual void PlayExpiration()
    {
    }

    /// <param name="onDone">Lets the battle go on.</param>
    protected virtual void OnDestroyEffect(Action onDone) => onDone();

    protected void PlayTrailToCaster(ManaTrail? template)
    {
        if (template is not null && this.IsAlive && Effect.Model.Caster.DragonInstance is BattleDragon { IsAlive: true } caster)
        {
            _layer.PlayBoardTrailEffect(template, Transform.Position, caster);
        }
    }

    /// <summary>Writes on the resting look and on its reaction.</summary>
    protected void SetText(string text)
    {
        foreach (var part in GetComponentsInChildren<AnimatedEffectView>(includeInactive: true))
        {
            part.Text?.Text = text;
        }
    }

    /// <summary>An effect that does not outlast the match of its tile ends when the tile bursts, or becomes a special one.</summary>
    protected override void OnLateFrame()
    {
        if (_tileUid is null || Transform.AnchoredPosition == _lastPlace)
        {
            // It has lost its next tile too, and no step will tell of that.
            if (IsShown && !Effect.Model.Expired && !BoardEffectViews.IsOnBoard(Effect, Effect.Model.Caster.Battle.Board))
            {
                ExpireEffect();
            }

            return;
        }

        var tile = _gridView.FindTileView(_tileUid);
        if (_tileType is not null && tile?.Type != _tileType && !BoardEffectViews.IsOnBoard(Effect, Effect.Model.Caster.Battle.Board))
        {
            ExpireEffect();
        }
        else if (tile is not null)
        {
            (Transform.AnchoredPosition, _tileType) = (tile.Transform.AnchoredPosition, tile.Type);
        }
    }

    private void ShowMoves(int moves)
    {
        MovesLeft = Math.Max(moves, 0);
        _moves?.Text = Numbers.Write(moves);
    }

    private static void Play(AudioBundledRef sound) => BattleSounds.Play(sound.ReferenceIsNull ? null : sound.LoadSync());

    private void React()
    {
        if (_reaction is null || IsEnding)
        {
            return;
        }

        _rest?.Active = false;
        _reaction.GameObject.Active = true;
        _reaction.ExecuteOnAnimEnd(reaction =>
        {
            reaction.GameObject.Active = false;
            _rest?.Active = true;
        });
    }
}
