using System.Numerics;

namespace Kelvar.Engine;

/// <summary>Takes what the host hears from the player. It is acted on in order, at the start of the next frame.</summary>
public sealed class InputQueue
{
    private readonly List<Entry> _entries = [];

    private enum Kind
    {
        Move,
        Press,
        QuickPress,
        Release,
        GivenUp,
        SecondPress,
        SecondRelease,
        Finger,
        FingerLifted,
        Wheel,
        Key,
        Text,
        Composition,
    }

    private readonly record struct Entry(Kind Kind, Vector2 At = default, Key Key = default, bool WithShift = false, string Text = "", long Finger = 0);

    /// <summary>In stage units about the middle; see <see cref="StageRenderer.PointAt"/>.</summary>
    public void MovePointer(Vector2 position)
    {
        if (_entries is [.., { Kind: Kind.Move }])
        {
            _entries.RemoveAt(_entries.Count - 1);
        }

        _entries.Add(new Entry(Kind.Move, position));
    }

    /// <param name="isQuick">It follows so soon that it may be the second half of a double click.</param>
    public void PressPointer(bool isQuick = false) => _entries.Add(new Entry(isQuick ? Kind.QuickPress : Kind.Press));

    public void ReleasePointer() => _entries.Add(new Entry(Kind.Release));

    /// <summary>Ends what the buttons do, without a click and without a movement.</summary>
    public void GiveUpPointer() => _entries.Add(new Entry(Kind.GivenUp));

    /// <summary>The mouse's right button, which only <see cref="Touches"/> hears of.</summary>
    public void HoldSecondButton(bool isHeld) => _entries.Add(new Entry(isHeld ? Kind.SecondPress : Kind.SecondRelease));

    /// <summary>A finger has come down or moved. The first one also moves the pointer, which is told apart from this.</summary>
    public void PutFinger(long finger, Vector2 position) => _entries.Add(new Entry(Kind.Finger, position, Finger: finger));

    public void LiftFinger(long finger) => _entries.Add(new Entry(Kind.FingerLifted, Finger: finger));

    /// <summary>Steps of the wheel, upward and to the right positive.</summary>
    public void TurnWheel(Vector2 steps) => _entries.Add(new Entry(Kind.Wheel, steps));

    public void PressKey(Key key, bool withShift = false) => _entries.Add(new Entry(Kind.Key, Key: key, WithShift: withShift));

    public void TypeText(string text) => _entries.Add(new Entry(Kind.Text, Text: text));

    public void ComposeText(string text) => _entries.Add(new Entry(Kind.Composition, Text: text));

    internal void Dispatch(Pointer pointer, Touches touches, Keyboard keyboard)
    {
        pointer.BeginFrame();
        touches.BeginFrame();
        keyboard.BeginFrame();
        for (var i = 0; i < _entries.Count; i++)
        {
            try
            {
                Act(_entries[i], touches);
                Act(_entries[i], pointer, keyboard);
            }
            catch (Exception error)
            {
                Stage.Current.Report("A key or text could not be handled", error);
            }
        }

        _entries.Clear();
    }

    private static void Act(Entry entry, Touches touches)
    {
        switch (entry.Kind)
        {
            case Kind.Move:
                touches.MoveMouse(entry.At);
                break;
            case Kind.Press or Kind.QuickPress or Kind.SecondPress or Kind.Release or Kind.SecondRelease or Kind.GivenUp:
                touches.HoldMouse(entry.Kind switch { Kind.Press or Kind.QuickPress => 1, Kind.SecondPress => 2, _ => 0 });
                break;
            case Kind.Finger:
                touches.PutFinger(entry.Finger, entry.At);
                break;
            case Kind.FingerLifted:
                touches.LiftFinger(entry.Finger);
                break;
            case Kind.Wheel:
                touches.TurnWheel(entry.At.Y);
                break;
        }
    }

    private static void Act(Entry entry, Pointer pointer, Keyboard keyboard)
    {
        switch (entry.Kind)
        {
            case Kind.Move:
                pointer.Move(entry.At);
                break;
            case Kind.Press or Kind.QuickPress:
                pointer.Press(entry.Kind == Kind.QuickPress);
                break;
            case Kind.Release:
                pointer.Release();
                break;
            case Kind.GivenUp:
                pointer.GiveUp();
                break;
            case Kind.Wheel:
                pointer.Turn(entry.At);
                break;
            case Kind.Key:
                keyboard.Press(entry.Key, entry.WithShift, pointer);
                break;
            case Kind.Text:
                keyboard.Type(entry.Text, pointer);
                break;
            case Kind.Composition:
                keyboard.Compose(entry.Text);
                break;
        }
    }
}
