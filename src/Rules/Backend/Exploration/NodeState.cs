namespace Kelvar;

/// <summary>How far a node of the map has gone. Later states are greater.</summary>
public enum NodeState
{
    NotStarted = 0,
    Started = 1,
    PreBattleDialogueSeen = 2,
    BattleWon = 3,
    PostBattleDialogueSeen = 4,
    RewardCollected = 5,
    Complete = 6,
}
