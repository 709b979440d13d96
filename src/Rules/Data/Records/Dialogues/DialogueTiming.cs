namespace Kelvar.Data;

/// <summary>When the conversation of a node takes place.</summary>
public enum DialogueTiming
{
    BeforeBattle = 0,
    AfterBattle = 1,
}
