using System.Reflection;
using System.Xml;
using System.Xml.Linq;
using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>
/// How a kind of character behaves: a file of <c>content/Trees</c>. Its one root task holds the others, each element is named
/// after its class and each attribute after a field. <c>&lt;Variables Target="" LookRange="45"/&gt;</c> names what tasks share, and
/// <c>"#Target"</c> ties a field to it.
/// </summary>
[ReadBy(typeof(Reader))]
public sealed class TreePlan : Asset
{
    private static readonly Dictionary<string, Type> Kinds = FindKinds();

    private readonly ContentFile file;
    private readonly XElement root;
    private readonly XElement? variables;

    private TreePlan(ContentFile file, XElement tree)
    {
        this.file = file;
        variables = tree.Element("Variables");
        var tasks = tree.Elements().Where(e => e != variables).ToList();
        root = tasks.Count == 1 ? tasks[0] : throw Error(tree, "a tree has exactly one root task.");
        // A mistake shows when the file is read, not when the first character wakes up.
        Make(new Dictionary<string, SharedVariable>());
    }

    /// <summary>Tasks of one character, and the variables they share.</summary>
    internal TreeTask Make(Dictionary<string, SharedVariable> shared)
    {
        var made = Make(root, shared);
        foreach (var variable in variables?.Attributes() ?? [])
            if (!shared.ContainsKey(variable.Name.LocalName))
                throw Error(variable, $"no task uses the variable {variable.Name.LocalName}.");
        return made;
    }

    private TreeTask Make(XElement element, Dictionary<string, SharedVariable> shared)
    {
        var type = Kinds.GetValueOrDefault(element.Name.LocalName) ?? throw Error(element, $"there is no task {element.Name.LocalName}.");
        var task = (TreeTask)Activator.CreateInstance(type, nonPublic: true)!;
        foreach (var attribute in element.Attributes())
        {
            var field = type.GetField(attribute.Name.LocalName, BindingFlags.Instance | BindingFlags.Public | BindingFlags.IgnoreCase)
                ?? throw Error(attribute, $"{type.Name} has no field {attribute.Name.LocalName}.");
            try
            {
                Set(task, field, attribute, shared);
            }
            catch (FormatException error)
            {
                throw Error(attribute, error.Message);
            }
        }
        var inner = element.Elements().ToList();
        var (least, most) = task is TreeGroup group ? group.Room : (0, 0);
        if (inner.Count < least || inner.Count > most)
            throw Error(element, $"{type.Name} can't hold {inner.Count} tasks.");
        foreach (var child in inner)
            ((TreeGroup)task).Tasks.Add(Make(child, shared));
        return task;
    }

    private void Set(TreeTask task, FieldInfo field, XAttribute attribute, Dictionary<string, SharedVariable> shared)
    {
        var text = attribute.Value;
        if (!typeof(SharedVariable).IsAssignableFrom(field.FieldType))
        {
            field.SetValue(task, ValueText.Parse(text, field.FieldType));
            return;
        }
        if (!text.StartsWith('#'))
        {
            ((SharedVariable)field.GetValue(task)!).Read(text);
            return;
        }
        var name = text[1..];
        var start = variables?.Attribute(name) ?? throw Error(attribute, $"the tree has no variable {name}.");
        if (!shared.TryGetValue(name, out var variable))
        {
            variable = (SharedVariable)Activator.CreateInstance(field.FieldType)!;
            variable.IsShared = true;
            variable.Read(start.Value);
            shared.Add(name, variable);
        }
        if (variable.GetType() != field.FieldType)
            throw Error(attribute, $"{name} holds another kind of value for other tasks.");
        field.SetValue(task, variable);
    }

    private ContentException Error(XObject place, string message) =>
        new($"{file.FullPath}:{((IXmlLineInfo)place).LineNumber}: {message}");

    private static Dictionary<string, Type> FindKinds() => AppDomain.CurrentDomain.GetAssemblies()
        .Where(assembly => assembly.GetName().Name!.StartsWith("Sixfold", StringComparison.Ordinal))
        .SelectMany(assembly => assembly.GetTypes())
        .Where(type => !type.IsAbstract && type.IsSubclassOf(typeof(TreeTask)))
        .ToDictionary(type => type.Name);

    private sealed class Reader : ContentReader
    {
        public override IReadOnlyList<string> Endings { get; } = [".xml"];

        public override object Decode(ContentFile file)
        {
            using var stream = file.Open();
            return XDocument.Load(stream, LoadOptions.SetLineInfo).Root!;
        }

        public override Asset Finish(object decoded, ContentFile file) => new TreePlan(file, (XElement)decoded);
    }
}
