using System.Collections;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>A short text that rises over the screen and goes by itself.</summary>
public sealed partial class FloatingNotification : Component
{
    private const string ShowState = "Show";

    [Authored] private Label _text;
    [Authored, AnimationNeeds(States = [ShowState])] private Animator _animator;

    private GenericPool<FloatingNotification>? _returnPool;

    /// <summary>Belongs to the pool from this call on, even when it is interrupted before its first step.</summary>
    public IEnumerator Play(string text, GenericPool<FloatingNotification> returnPool)
    {
        _returnPool = returnPool;
        return Show(text);
    }

    public void Interrupt()
    {
        GameObject.Active = false;
        _returnPool?.Pool(this);
        _returnPool = null;
    }

    private IEnumerator Show(string text)
    {
        GameObject.Active = true;
        _text.Text = text;
        _animator.Play(ShowState);
        yield return _animator.WaitForStateEnd(ShowState);
        Interrupt();
    }

    /// <summary>What a feature asks to be shown.</summary>
    public sealed class Parameters
    {
        public string Text { get; init; } = "";

        public string? Id { get; init; }

        /// <summary>Takes all others off the screen first.</summary>
        public bool InterruptOthers { get; init; }
    }
}
