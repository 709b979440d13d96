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
        Release,
        Wheel,
        Key,
        Text,
        Composition,
    }

    private readonly record struct Entry(Kind Kind, Vector2 At = default, Key Key = default, bool WithShift = false, string Text = "");

    /// <summary>In stage units about the middle; see <see cref="StageRenderer.PointAt"/>.</summary>
    public void MovePointer(Vector2 position)
    {
        if (_entries is [.., { Kind: Kind.Move }])
        {
            _entries.RemoveAt(_entries.Count - 1);
        }

        _entries.Add(new Entry(Kind.Move, position));
    }

    public void PressPointer() => _entries.Add(new Entry(Kind.Press));

    public void ReleasePointer() => _entries.Add(new Entry(Kind.Release));

    /// <summary>Steps of the wheel, upward and to the right positive.</summary>
    public void TurnWheel(Vector2 steps) => _entries.Add(new Entry(Kind.Wheel, steps));

    public void PressKey(Key key, bool withShift = false) => _entries.Add(new Entry(Kind.Key, Key: key, WithShift: withShift));

    public void TypeText(string text) => _entries.Add(new Entry(Kind.Text, Text: text));

    public void ComposeText(string text) => _entries.Add(new Entry(Kind.Composition, Text: text));

    internal void Dispatch(Pointer pointer, Keyboard keyboard)
    {
        pointer.BeginFrame();
        keyboard.BeginFrame();
        for (var i = 0; i < _entries.Count; i++)
        {
            try
            {
                Act(_entries[i], pointer, keyboard);
            }
            catch (Exception error)
            {
                Stage.Current.Report("A key or text could not be handled", error);
            }
        }

        _entries.Clear();
    }

    private static void Act(Entry entry, Pointer pointer, Keyboard keyboard)
    {
        switch (entry.Kind)
        {
            case Kind.Move:
                pointer.Move(entry.At);
                break;
            case Kind.Press:
                pointer.Press();
                break;
            case Kind.Release:
                pointer.Release();
                break;
            case Kind.Wheel:
                pointer.Turn(entry.At);
                break;
            case Kind.Key:
                keyboard.Press(entry.Key, entry.WithShift);
                break;
            case Kind.Text:
                keyboard.Type(entry.Text);
                break;
            default:
                keyboard.Compose(entry.Text);
                break;
        }
    }
}
