using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Gives a chapter the clouds and the foreground of its landscape, and lets the wind blow through what is named "tree" and "sails" in it. What is "afloat" rocks, and its "sheep" hop when they are tapped.</summary>
public sealed partial class MapScenery : Component
{
    private const float SwayDegrees = 1;
    private const float SwaySeconds = 4;
    private const float SailSeconds = 14;

    private const float RockDegrees = 3;
    private const float RockUnits = 4;
    private const float RockSeconds = 3.4f;

    /// <summary>A gust takes one second for so many units.</summary>
    private const float WindSpeed = 260;

    [Authored] private GameObject[] _sideClouds = [];
    [Authored] private GameObject _wall;
    [Authored] private GameObject _corners;
    [Authored] private Sprite _cloudSide;
    [Authored] private Sprite _cloudWall;
    [Authored] private Sprite _cloudBank;
    [Authored] private Sprite _cloudHeap;
    [Authored] private Sprite _corner;
    [Authored] private SoundClip _bleat;

    private RectTransform[] _trees = [];
    private RectTransform[] _sails = [];
    private (RectTransform Raft, Vector2 Place)[] _afloat = [];

    protected override void OnCreated()
    {
        Array.ForEach(_sideClouds, clouds => Dress(clouds, _cloudSide));
        Dress(_wall, _cloudWall, _cloudBank, _cloudHeap);
        Dress(_corners, _corner);
        (_trees, _sails) = (Named("tree"), Named("sails"));
        _afloat = [.. Named("afloat").Select(static raft => (raft, raft.AnchoredPosition))];
        Array.ForEach(Named("sheep"), sheep => sheep.GameObject.AddComponent<Hopper>().ClickSound = _bleat);
    }

    protected override void OnFrame()
    {
        var time = FrameTime.GameTime;
        foreach (var tree in _trees)
        {
            var late = (tree.AnchoredPosition.X + tree.AnchoredPosition.Y) / WindSpeed;
            tree.LocalEulerAngles = new Vector3(0, 0, SwayDegrees * (float)Math.Sin((time - late) * Math.Tau / SwaySeconds));
        }

        foreach (var (raft, place) in _afloat)
        {
            var phase = (time / RockSeconds * Math.Tau) - place.X;
            raft.AnchoredPosition = place + (RockUnits * new Vector2((float)Math.Sin(phase / 3), (float)Math.Sin(phase)));
            raft.LocalEulerAngles = new Vector3(0, 0, RockDegrees * (float)Math.Cos(phase));
        }

        foreach (var sails in _sails)
        {
            sails.LocalEulerAngles = new Vector3(0, 0, (float)(time / SailSeconds % 1) * -360);
        }
    }

    /// <summary>Takes the drawings in turn, so that no neighbours look alike.</summary>
    private static void Dress(GameObject pictures, params Sprite[] art)
    {
        foreach (var (index, picture) in pictures.GetComponentsInChildren<Picture>(includeInactive: true).Index())
        {
            picture.Art = art[index % art.Length];
        }
    }

    private RectTransform[] Named(string name) => [.. GameObject.GetComponentsInChildren<Picture>().Where(prop => prop.GameObject.Name == name).Select(static prop => prop.Transform)];
}
