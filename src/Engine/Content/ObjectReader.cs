/*
 * Turns parsed XML into scene objects, components, data assets and records in two passes.
 * ReadObject makes a bare object or copies a template, ReadChild gives it components, child
 * objects and changes to parts, and ReadMembers passes text and nested elements on until Set
 * stores a value. References, events and struct records wait in a shared queue, which Resolve
 * empties in the order it was filled. ReadScene calls Resolve itself; whoever calls only
 * ReadObject or ReadMembers must call it afterwards, or those members stay unset.
 */
using System.Collections;
using System.Numerics;
using System.Reflection;
using System.Xml.Linq;

namespace Sixfold.Engine;

/// <summary>
/// Builds the objects and values that one XML file describes. References are looked up last, by <see cref="Resolve"/>, when
/// every part of the file exists.
/// </summary>
internal sealed partial class ObjectReader(World world, ContentFile file)
{
    /// <summary>
    /// Names that belong to the object itself, in exactly this case. Any other attribute is an
    /// override on &lt;Use&gt; and &lt;At&gt;, and an error on &lt;Object&gt;. A name added here
    /// also needs code that reads it, or it is accepted without effect.
    /// </summary>
    private static readonly HashSet<string> ObjectAttributes = ["name", "active", "layer", "tag", "rect", "position", "rotation", "scale", "slot", "template"];

    /// <summary>
    /// Order matters: a struct's own references are queued before the step that copies the struct
    /// into its target.
    /// </summary>
    private readonly List<Action> later = [];
    /// <summary>
    /// Filled by ReadScene alone. Reference searches these last, after the holder and what is above
    /// it.
    /// </summary>
    private readonly List<SceneObject> roots = [];
    /// <summary>
    /// Objects that have an element of their own in this file, but not the parts that came with a
    /// template. Nearest prefers these when names collide.
    /// </summary>
    private readonly HashSet<SceneObject> written = [];

    public static bool IsObject(XElement element) => element.Name.LocalName is "Object" or "Use";

    public void Resolve()
    {
        // Looking up a reference may load other files, never add to this list.
        foreach (var step in later)
            step();
        // A second call then does nothing, instead of setting everything again.
        later.Clear();
    }

    /// <summary>The root objects of a scene, which may name each other.</summary>
    public List<SceneObject> ReadScene(XElement scene)
    {
        foreach (var element in scene.Elements())
            roots.Add(ReadObject(element, null));
        Resolve();
        return roots;
    }

    /// <summary>
    /// The parent's children are read after its own place, so a layer set on the parent has reached
    /// it before a child inherits it. References are only queued here.
    /// </summary>
    public SceneObject ReadObject(XElement element, Transform? parent)
    {
        var isUse = element.Name.LocalName == "Use";
        if (!isUse && element.Name.LocalName != "Object")
            throw Error(element, $"expected <Object> or <Use>, found <{element.Name.LocalName}>.");
        var made = isUse ? CopyOfTemplate(element) : Bare(element, parent);
        written.Add(made);
        parent?.Adopt(made.Transform);
        // Layer 0 counts as "not set": a template with a layer of its own keeps it. This comes
        // before ReadPlace so that a "layer" attribute has the last word.
        if (parent is not null && made.Layer == 0)
            made.MoveToLayer(parent.Owner.Layer);
        ReadPlace(element, made);
        // Overrides run before the child elements, so they find only components that the template
        // brought along, not those added below.
        foreach (var attribute in element.Attributes())
            if (!ObjectAttributes.Contains(attribute.Name.LocalName))
                Override(attribute, isUse ? made : throw Error(attribute, $"an <Object> has no {attribute.Name.LocalName}; its components do."));

        // Child objects go below the template's slot, or below its root if it has none. Components
        // and <At> still apply to the root.
        var slot = isUse ? FindSlot(made) ?? made : made;
        // The slot is used up. If this object is part of a larger template, FindSlot must not find
        // it again there.
        if (isUse)
            slot.IsSlot = false;
        // Shared by all children, nested <At> elements included, so that each component is matched
        // by one element at most.
        var touched = new HashSet<Component>();
        foreach (var child in element.Elements())
            ReadChild(child, made, slot, isUse, touched);
        // Comes after the used slot was cleared, because that slot may be this very object and the
        // mark would be lost.
        if (element.Attribute("slot") is { } slotMark)
            made.IsSlot = (bool)Value(slotMark, slotMark.Value, typeof(bool))!;
        return made;
    }

    /// <summary>Attributes and child elements onto the members of a component, data asset or record.</summary>
    public void ReadMembers(XElement element, object target, SceneObject? holder)
    {
        // Attributes come before child elements, so where both name one member, the element is
        // applied last.
        foreach (var attribute in element.Attributes())
            SetText(target, Member(attribute, target, attribute.Name.LocalName), attribute.Value, attribute, holder);
        foreach (var child in element.Elements())
        {
            var member = Member(child, target, child.Name.LocalName);
            // Lists are tested first, since their children are items and not fields. After that,
            // <Speed>3</Speed> does the same as Speed="3", while an element with attributes or
            // children is a record.
            if (AuthoredMember.IsList(member.Type))
                ReadList(child, target, member, holder);
            else if (!child.HasElements && !child.HasAttributes)
                SetText(target, member, child.Value, child, holder);
            else
                SetRecord(child, target, member, holder);
        }
    }

    private void ReadChild(XElement child, SceneObject made, SceneObject slot, bool isUse, HashSet<Component> touched)
    {
        if (IsObject(child))
        {
            ReadObject(child, slot.Transform);
            return;
        }
        if (child.Name.LocalName == "At")
        {
            // Looked up at once, not in Resolve, so it sees the template's parts and those
            // siblings that stand before it in the file.
            var path = (string?)child.Attribute("name") ?? throw Error(child, "<At> needs the name of a part.");
            var part = Part(made, path, child) ?? throw Error(child, $"there is no part \"{path}\" in {made.Name}.");
            ReadPlace(child, part, isAt: true);
            foreach (var attribute in child.Attributes())
                if (!ObjectAttributes.Contains(attribute.Name.LocalName))
                    Override(attribute, part);
            // The part takes the place of both object and slot, so new objects go directly below
            // it. It counts as a use, so components it already has are changed rather than added
            // again.
            foreach (var inner in child.Elements())
                ReadChild(inner, part, part, isUse: true, touched);
            return;
        }
        var type = TypeNames.Find(child.Name.LocalName);
        if (type is null || !typeof(Component).IsAssignableFrom(type))
            throw Error(child, $"there is no component class {child.Name.LocalName}.");
        if (TypeNames.FindDouble(type.Name) is { } other)
            throw Error(child, $"{type.FullName} and {other.FullName} have one name.");
        Component? component = null;
        // On a copied template the first component of exactly this class that no element has
        // claimed is changed. With two lights in the template, the first two <Light> elements
        // change them in turn and a third adds a new one. A bare object always gets a new
        // component, except for its transform, which it has from the start.
        if (isUse || typeof(Transform).IsAssignableFrom(type))
            component = made.ComponentList.Find(c => c.GetType() == type && !touched.Contains(c));
        if (component is null)
        {
            if (typeof(Transform).IsAssignableFrom(type))
                throw Error(child, $"{made.Name} has another kind of transform.");
            component = (Component)Make(child, type);
            try
            {
                made.Attach(component);
            }
            catch (InvalidOperationException error)
            {
                throw Error(child, error.Message);
            }
        }
        touched.Add(component);
        ReadMembers(child, component, made);
    }

    private SceneObject Bare(XElement element, Transform? parent)
    {
        // Below a rectangle an object becomes one too, unless it gives a position and no rect.
        // Without a rect text it fills its parent; a given text is applied later by ReadPlace.
        var isRect = element.Attribute("rect") is not null || (parent is RectTransform && element.Attribute("position") is null);
        var made = new SceneObject(world, (string?)element.Attribute("name") ?? "Object", isTemplate: true, isRect);
        if (isRect && element.Attribute("rect") is null)
            RectText.Apply("fill", (RectTransform)made.Transform);
        return made;
    }

    private SceneObject CopyOfTemplate(XElement element)
    {
        var path = (string?)element.Attribute("template") ?? throw Error(element, "<Use> needs a template.");
        var template = world.Content.Load<SceneObject>(path) ?? throw Error(element, $"there is no template \"{path}\".");
        // Compares by identity, so that two objects which count as equal keep separate entries.
        var map = new Dictionary<object, object>(ReferenceEqualityComparer.Instance);
        var copy = Copier.Copy(template, map);
        // The template may itself still wait for its references, as they are looked up last. The
        // same map goes to FillGaps, so what was missing at the time of the copy can be filled in
        // afterwards.
        world.Content.WhenResolved(template, () => Copier.FillGaps(map));
        return copy;
    }

    private void ReadPlace(XElement element, SceneObject made, bool isAt = false)
    {
        // Applied in the order they are written. Names without a case are passed over, since the
        // callers deal with them.
        foreach (var attribute in element.Attributes())
        {
            var text = attribute.Value;
            switch (attribute.Name.LocalName)
            {
                // On <At> the name says which part is meant, so it must not rename it.
                case "name" when !isAt:
                    made.Name = text;
                    break;
                case "active":
                    made.SetActive((bool)Value(attribute, text, typeof(bool))!);
                    break;
                case "layer":
                    made.MoveToLayer(world.Content.LayerOf(text) ?? throw Error(attribute, $"there is no layer \"{text}\"."));
                    break;
                case "tag":
                    made.Tag = text;
                    break;
                case "position":
                    made.Transform.LocalPosition = (Vector3)Value(attribute, text, typeof(Vector3))!;
                    break;
                case "rotation":
                    made.Transform.LocalAngles = (Vector3)Value(attribute, text, typeof(Vector3))!;
                    break;
                case "scale":
                    made.Transform.LocalScale = (Vector3)Value(attribute, text, typeof(Vector3))!;
                    break;
                case "rect":
                    if (made.Transform is not RectTransform rect)
                        throw Error(attribute, $"{made.Name} is no rectangle.");
                    try
                    {
                        RectText.Apply(text, rect);
                    }
                    catch (FormatException error)
                    {
                        throw Error(attribute, error.Message);
                    }
                    break;
            }
        }
    }

    /// <summary>"member" on the template's root, or "Part.member" on a part of it.</summary>
    private void Override(XAttribute attribute, SceneObject made)
    {
        var name = attribute.Name.LocalName;
        var dot = name.LastIndexOf('.');
        var part = made;
        // XML names can't contain a slash, so dots stand for it and the last one divides off the
        // member: "Door.Hinge.angle" sets "angle" on the part "Door/Hinge".
        if (dot > 0)
        {
            part = Part(made, name[..dot].Replace('.', '/'), attribute) ?? throw Error(attribute, $"there is no part \"{name[..dot]}\" in {made.Name}.");
            name = name[(dot + 1)..];
        }
        // The first component in list order that has the member gets the value; later ones with
        // the same member stay as they are.
        foreach (var component in part.ComponentList)
        {
            if (AuthoredMember.Find(component.GetType(), name) is not { } member)
                continue;
            SetText(component, member, attribute.Value, attribute, part);
            return;
        }
        throw Error(attribute, $"no component of {part.Name} has a field {name}.");
    }

    private void SetText(object target, AuthoredMember member, string text, XObject place, SceneObject? holder)
    {
        // Plain values are parsed and set now, so their errors show while reading. Events and
        // references are queued with their place, so that an error in Resolve can still name the
        // line.
        if (member.IsEvent)
            later.Add(() => Bind(target, member, text, place, holder));
        else if (AuthoredMember.IsList(member.Type))
            SetList(target, member, Split(text, AuthoredMember.ItemOf(member.Type)).Select(part => (part, place)).ToList(), place, holder);
        else if (typeof(EngineObject).IsAssignableFrom(member.Type))
            later.Add(() => Set(target, member, Reference(text, member.Type, place, holder), place));
        else
            Set(target, member, Value(place, text, member.Type), place);
    }

    private void SetList(object target, AuthoredMember member, List<(string Text, XObject Place)> parts, XObject place, SceneObject? holder)
    {
        // The new list holds only the items given here; entries the member had before are not
        // carried over.
        var item = AuthoredMember.ItemOf(member.Type);
        if (typeof(EngineObject).IsAssignableFrom(item))
            later.Add(() => Set(target, member, MakeList(member.Type, item, parts.Select(p => (object?)Reference(p.Text, item, p.Place, holder)).ToList()), place));
        else
            Set(target, member, MakeList(member.Type, item, parts.Select(p => Value(p.Place, p.Text, item)).ToList()), place);
    }

    private void ReadList(XElement element, object target, AuthoredMember member, SceneObject? holder)
    {
        var item = AuthoredMember.ItemOf(member.Type);
        // Items that fit in a text are taken from "value" or else from the element's content, and
        // the element's name doesn't matter.
        if (typeof(EngineObject).IsAssignableFrom(item) || ValueText.CanParse(item))
        {
            SetList(target, member, element.Elements().Select(e => ((string?)e.Attribute("value") ?? e.Value, (XObject)e)).ToList(), element, holder);
            return;
        }
        var records = new List<object?>();
        foreach (var child in element.Elements())
        {
            var record = Make(child, KindOf(child, item));
            ReadMembers(child, record, holder);
            records.Add(record);
        }
        // Structs are copied into the list, so it is filled once their references are known too.
        if (item.IsValueType)
            later.Add(() => Set(target, member, MakeList(member.Type, item, records), element));
        else
            Set(target, member, MakeList(member.Type, item, records), element);
    }

    /// <summary>Where records of several kinds may stand, each is named by its class; anywhere else the name is free.</summary>
    private static Type KindOf(XElement element, Type item) =>
        item.Assembly.GetType($"{item.Namespace}.{element.Name.LocalName}") is { } kind && kind.IsSubclassOf(item) ? kind : item;

    private void SetRecord(XElement element, object target, AuthoredMember member, SceneObject? holder)
    {
        // Starts from what the member holds, so fields the file doesn't name keep their values. A
        // struct comes as a boxed copy that has to be written back, and only after the references
        // queued by ReadMembers have reached that box. Until then the target keeps its old value.
        var record = member.Get(target) ?? Make(element, member.Type);
        ReadMembers(element, record, holder);
        if (member.Type.IsValueType)
            later.Add(() => Set(target, member, record, element));
        else
            Set(target, member, record, element);
    }

    private object Make(XElement element, Type type)
    {
        try
        {
            // A nullable type is unwrapped first, because creating one directly gives null.
            // Constructors that aren't public are allowed.
            return Activator.CreateInstance(Nullable.GetUnderlyingType(type) ?? type, nonPublic: true)!;
        }
        catch (Exception error) when (error is MissingMethodException or TargetInvocationException)
        {
            throw Error(element, $"a {type.Name} can't be made from content: {(error.InnerException ?? error).Message}");
        }
    }

    private void Set(object target, AuthoredMember member, object? value, XObject place)
    {
        try
        {
            member.Set(target, value);
        }
        catch (Exception error) when (error is TargetInvocationException or ArgumentException)
        {
            // Reflection wraps what a setter throws, so the inner message is the one that tells
            // the reason.
            throw Error(place, $"{target.GetType().Name} refuses this {member.Name}: {(error.InnerException ?? error).Message}");
        }
    }

    private static SceneObject? FindSlot(SceneObject at)
    {
        // Depth first, with the object itself before its children, so the first slot in tree order
        // wins.
        if (at.IsSlot)
            return at;
        foreach (var child in at.Transform.ChildList)
            if (FindSlot(child.Owner) is { } slot)
                return slot;
        return null;
    }

    /// <summary>A list in one attribute: divided by ";" where there is one, else names and numbers by blanks.</summary>
    internal static IEnumerable<string> Split(string text, Type item)
    {
        // ContentFiles splits with this too, so reading ahead finds the same paths. Numbers "1, 2
        // 3" give three items, but a vector "1 0 0" is one item, and "1 0 0; 0 1 0" gives two. A
        // single path with a blank in it needs a ";" at its end to stay whole.
        var isOneWord = item.IsPrimitive || item.IsEnum || typeof(EngineObject).IsAssignableFrom(item);
        return isOneWord && !text.Contains(';')
            ? text.Split([' ', ',', '\t', '\n'], StringSplitOptions.RemoveEmptyEntries)
            : text.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
    }

    private static object MakeList(Type type, Type item, List<object?> values)
    {
        if (type.IsArray)
        {
            var array = Array.CreateInstance(item, values.Count);
            for (var i = 0; i < values.Count; i++)
                array.SetValue(values[i], i);
            return array;
        }
        // Anything but an array must be a class that can be created without arguments and is an
        // IList.
        var list = (IList)Activator.CreateInstance(type)!;
        foreach (var value in values)
            list.Add(value);
        return list;
    }

    private AuthoredMember Member(XObject place, object target, string name) =>
        AuthoredMember.Find(target.GetType(), name) ?? throw Error(place, $"{target.GetType().Name} has no field {name}.");

    private object? Value(XObject place, string text, Type type)
    {
        try
        {
            return ValueText.Parse(text, type);
        }
        catch (FormatException error)
        {
            throw Error(place, error.Message);
        }
    }

    /// <summary>
    /// For an attribute the line is that of its element, even if the attribute stands some lines
    /// further down.
    /// </summary>
    private ContentException Error(XObject place, string message) =>
        ContentException.At(file, place is XAttribute attribute ? attribute.Parent : place, message);
}
