/*
 * Steps of quality; at Lowest, ParticleSystem emits half as many but larger particles.
 */
namespace Sixfold.Engine;

public enum Detail
{
    Lowest,
    Low,
    Medium,
    High,
}
