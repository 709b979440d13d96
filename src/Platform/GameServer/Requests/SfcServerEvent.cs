namespace OmbrelNet.Framework;

/// <summary>A message that the game server sends without being asked.</summary>
public abstract class SfcServerEvent;
