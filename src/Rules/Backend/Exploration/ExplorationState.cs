/*
 * Keeps one position for each mode of the map and says which mode is current. The CurrentX and
 * AlphaX properties hold nothing themselves: they read and write the entry of the current mode, so
 * a change of mode makes them all show another position.
 */
using System.Text.Json.Serialization;
using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Where the player is on the map.</summary>
public sealed class ExplorationState
{
    [SfcParameter("cem")] public ExplorationMode CurrentExplorationMode { get; set; }

    /// <summary>One for each mode, at the index of its number.</summary>
    [SfcParameter("ems")] public List<ExplorationModeState> ExplorationModeStates { get; set; } = [];

    /// <summary>When the second mode opens.</summary>
    [SfcParameter("asts")] public long VuzezovidStartTimestamp { get; set; }

    /// <summary>
    /// The forwarding properties stay out of JSON because ExplorationModeStates already carries
    /// their values, and because reading them while that list is empty would throw.
    /// </summary>
    [JsonIgnore]
    public int CurrentRegionNumber
    {
        get => Current.CurrentRegionNumber;
        set => Current.CurrentRegionNumber = value;
    }

    [JsonIgnore]
    public int CurrentChapterIndex
    {
        get => Current.CurrentChapterIndex;
        set => Current.CurrentChapterIndex = value;
    }

    [JsonIgnore]
    public int CurrentNodeIndex
    {
        get => Current.CurrentNodeIndex;
        set => Current.CurrentNodeIndex = value;
    }

    [JsonIgnore]
    public NodeState CurrentNodeState
    {
        get => Current.CurrentNodeState;
        set => Current.CurrentNodeState = value;
    }

    [JsonIgnore]
    public int AlphaDamageDealt
    {
        get => Current.AlphaDamageDealt;
        set => Current.AlphaDamageDealt = value;
    }

    [JsonIgnore]
    public int AlphaStoredHp
    {
        get => Current.AlphaStoredHp;
        set => Current.AlphaStoredHp = value;
    }

    /// <summary>
    /// The list starts empty, so it must have an entry at the mode's number before a forwarding
    /// property is used; otherwise the index is out of range.
    /// </summary>
    private ExplorationModeState Current => ExplorationModeStates[(int)CurrentExplorationMode];

    /// <summary>
    /// Each mode's entry is cloned too, since a copied list alone would share its entries and a
    /// move in the copy would move the player here.
    /// </summary>
    public ExplorationState GetCopy() => new()
    {
        CurrentExplorationMode = CurrentExplorationMode,
        ExplorationModeStates = [.. ExplorationModeStates.Select(state => state.GetCopy())],
        VuzezovidStartTimestamp = VuzezovidStartTimestamp,
    };
}
