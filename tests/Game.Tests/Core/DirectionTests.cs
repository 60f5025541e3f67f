using System.Reflection;
using System.Reflection.Emit;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Tests.Core;

/// <summary>Which way the subsystems may lean on each other.</summary>
public sealed class DirectionTests
{
    private const BindingFlags Declared = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly Dictionary<short, OpCode> OpCodesByValue =
        typeof(OpCodes).GetFields().Select(field => (OpCode)field.GetValue(null)!).ToDictionary(code => code.Value);

    [Fact]
    public void The_core_names_no_other_subsystem_and_nothing_names_the_boot() =>
        Assert.Empty(Uses((user, _, other) => user == "Core" || other == "Boot"));

    [Fact]
    public void The_data_knows_nobodys_screen() =>
        Assert.Empty(Uses((user, used, other) => user == "Data" && other != "Core"
            && (other is "Combat" or "Hud" or "Lobby" or "Arsenal" || (used.IsSubclassOf(typeof(Component)) && !used.IsSubclassOf(typeof(Service))))));

    /// <param name="isMeant">Told the subsystem that uses a type, the type, and whose it is.</param>
    private static IEnumerable<string> Uses(Func<string, Type, string, bool> isMeant) =>
        (from type in typeof(App).Assembly.GetTypes()
         let user = SubsystemOf(type)
         where user != ""
         from used in TypesUsedBy(type).Distinct()
         let other = SubsystemOf(used)
         where other != "" && other != user && isMeant(user, used, other)
         select $"{type.FullName} uses {used.FullName}").Distinct();

    /// <summary>The folder below src/Game; empty for what isn't the game's.</summary>
    private static string SubsystemOf(Type type) =>
        type.Namespace?.Split('.') is ["Sixfold", "Game", var subsystem, ..] ? subsystem : "";

    private static IEnumerable<Type> TypesUsedBy(Type type) =>
        new[] { type.BaseType }.Concat(type.GetInterfaces())
            .Concat(type.GetFields(Declared).Select(field => field.FieldType))
            .Concat(type.GetMethods(Declared).SelectMany(method => method.GetParameters().Select(parameter => parameter.ParameterType).Append(method.ReturnType)))
            .Concat(type.GetMembers(Declared).OfType<MethodBase>().SelectMany(TypesInBody))
            .OfType<Type>()
            .SelectMany(Parts);

    private static IEnumerable<Type> Parts(Type type) =>
        type.HasElementType ? Parts(type.GetElementType()!) : type.IsGenericType ? type.GetGenericArguments().SelectMany(Parts).Append(type) : [type];

    /// <summary>All that the method's instructions name.</summary>
    private static IEnumerable<Type?> TypesInBody(MethodBase method)
    {
        if (method.GetMethodBody()?.GetILAsByteArray() is not { } code)
            yield break;
        var typeArguments = method.DeclaringType!.IsGenericType ? method.DeclaringType.GetGenericArguments() : null;
        var methodArguments = method.IsGenericMethod ? method.GetGenericArguments() : null;
        for (var at = 0; at < code.Length;)
        {
            var value = code[at] == 0xFE ? unchecked((short)(0xFE00 | code[at + 1])) : code[at];
            var operation = OpCodesByValue[value];
            at += operation.Size;
            if (operation.OperandType is OperandType.InlineMethod or OperandType.InlineField or OperandType.InlineType or OperandType.InlineTok)
            {
                var named = method.Module.ResolveMember(BitConverter.ToInt32(code, at), typeArguments, methodArguments);
                yield return named as Type ?? named!.DeclaringType;
                foreach (var argument in named is MethodInfo { IsGenericMethod: true } generic ? generic.GetGenericArguments() : [])
                    yield return argument;
            }

            at += operation.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + 4 * BitConverter.ToInt32(code, at),
                _ => 4,
            };
        }
    }
}
