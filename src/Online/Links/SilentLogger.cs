using LiteNetLib;

namespace Sixfold.Online.Links;

/// <summary>Without one, the network library writes a line to the console for every packet of garbage that a stranger sends.</summary>
internal sealed class SilentLogger : INetLogger
{
    public void WriteNet(NetLogLevel level, string str, params object[] args)
    {
    }
}
