using System.Collections;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A nest with its egg, which rocks and cracks while it hatches and leaps out when it is taken.</summary>
public sealed partial class NestView : Component
{
    private const string Parameter = "egg";
    private const string Gone = "Gone";

    /// <summary>The shares of its time from which an egg has its first and its second crack.</summary>
    private static readonly float[] CrackTimes = [0.6f, 0.9f];

    [Authored] private HatchingSlot.ColorMap[] _colorMaps = [];
    [Authored] private Picture _back;
    [Authored] private Picture _front;
    [Authored] private Picture _egg;
    [Authored] private GameObject[] _cracks = [];

    [Authored, AnimationNeeds(Parameters = [Parameter], Events = [Gone])]
    private Animator _animator;

    /// <summary>The animation knows them by their numbers.</summary>
    public enum EggState
    {
        None = 0,
        Awaited = 1,
        Resting = 2,
        Hatching = 3,
        Ready = 4,
        Leaving = 5,
    }

    /// <summary>A type without a look of its own has the first one.</summary>
    public HatchingSlot.ColorMap Show(HatchSlotType type, EggState state)
    {
        var look = Array.Find(_colorMaps, map => map.Id == type) ?? _colorMaps[0];
        var nest = $"nursery/nests/{look.Id}".ToLowerInvariant();
        (_back.Art, _front.Art) = (Sprites.Get(nest + "_back"), Sprites.Get(nest + "_front"));
        _egg.Art = look.Icon;
        _animator.SetInteger(Parameter, (int)state);
        SetCrack(state == EggState.Ready ? _cracks.Length : 0);
        return look;
    }

    /// <param name="progress">Of the egg whose turn it is, from 0 to 1.</param>
    public void SetProgress(float progress) => SetCrack(progress >= CrackTimes[1] ? 2 : progress >= CrackTimes[0] ? 1 : 0);

    /// <summary>Ends when the egg is out of sight.</summary>
    public IEnumerator LetGo()
    {
        SetCrack(_cracks.Length);
        _animator.SetInteger(Parameter, (int)EggState.Leaving);
        yield return _animator.WaitForEvent(Gone);
    }

    private void SetCrack(int number)
    {
        for (var i = 0; i < _cracks.Length; i++)
        {
            _cracks[i].Active = i == number - 1;
        }
    }
}
