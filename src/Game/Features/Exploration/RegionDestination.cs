namespace Kelvar;

/// <summary>What a step on the map leads to.</summary>
public enum RegionDestination
{
    NoDestination = 0,
    NewNode = 1,
    NewChapter = 2,
    NewRegion = 3,
    NewVuzezovidRegion = 4,
    FirstVuzezovidRegion = 5,
}

/// <summary>How far a change of chapter has got.</summary>
public enum ChapterTransitionState
{
    NotTransitioning = 0,
    InCurrentChapter = 1,
    GoingToNewChapter = 2,
}

/// <summary>Why a chapter is entered.</summary>
public enum EnterChapterCircumstance
{
    Normal = 0,
    Beginning = 1,
    WonBattle = 2,
}
