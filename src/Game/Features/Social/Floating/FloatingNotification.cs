using System.Collections;
using System.Numerics;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>A short text that rises over the screen and goes by itself.</summary>
public sealed partial class FloatingNotification : Component
{
    private const string ShowState = "Show";
    private const string LeaveState = "Leave";
    private const string LeaveTrigger = "leave";

    [Authored] private Label _text;
    [Authored, AnimationNeeds(Parameters = [LeaveTrigger], States = [ShowState, LeaveState])] private Animator _animator;

    [Authored] private float _height;
    [Authored] private float _heightOverBoard;
    [Authored] private float _heightOverSky;
    [Authored] private float _heightBelowDragon;

    /// <summary>From where to where a text over the board reaches. It keeps off the gem that the player asks about.</summary>
    [Authored] private Vector2 _upperRows;
    [Authored] private float _heightBelowRows;

    private GenericPool<FloatingNotification>? _returnPool;

    /// <summary>Belongs to the pool from this call on, even when it is interrupted before its first step.</summary>
    public IEnumerator Play(Parameters parameters, GenericPool<FloatingNotification> returnPool)
    {
        _returnPool = returnPool;
        Transform.AnchoredPosition = new Vector2(0, FindHeight(parameters));
        return Show(parameters.Text);
    }

    /// <summary>Goes sooner than it would by itself, but not with a jerk.</summary>
    public void Leave() => _animator.SetTrigger(LeaveTrigger);

    public void Interrupt()
    {
        GameObject.Active = false;
        _returnPool?.Pool(this);
        _returnPool = null;
    }

    private float FindHeight(Parameters parameters) =>
        parameters.IsOverBoard ? FindHeightOverBoard()
        : parameters.IsOverSky ? _heightOverSky
        : parameters.IsBelowDragon ? _heightBelowDragon
        : _height;

    private float FindHeightOverBoard() =>
        Stage.Current.Pointer.Position.Y is var finger && finger > _upperRows.X && finger < _upperRows.Y ? _heightBelowRows : _heightOverBoard;

    private IEnumerator Show(string text)
    {
        GameObject.Active = true;
        _text.Text = text;
        _animator.Play(ShowState);
        yield return _animator.WaitForStateEnd(ShowState);
        yield return _animator.WaitForStateEnd(LeaveState);
        Interrupt();
    }

    /// <summary>What a feature asks to be shown.</summary>
    public sealed class Parameters
    {
        public string Text { get; init; } = "";

        public string? Id { get; init; }

        /// <summary>Told nowhere else, so it outlives the screen on which it came.</summary>
        public bool IsNews { get; init; }

        /// <summary>Takes all others off the screen first.</summary>
        public bool InterruptOthers { get; init; }

        /// <summary>Lies over the upper rows of a battle's board.</summary>
        public bool IsOverBoard { get; init; }

        /// <summary>Lies above a battle's enemies.</summary>
        public bool IsOverSky { get; init; }

        /// <summary>Lies below the dragon that the player is looking after.</summary>
        public bool IsBelowDragon { get; init; }
    }
}
