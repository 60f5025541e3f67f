namespace Sixfold.Engine;

/// <summary>Draws parts of a model, each slot with the model's own material or another.</summary>
public abstract class MeshRenderer : Renderer
{
    /// <summary>Replaces the model's materials in the order of <see cref="MaterialSlots"/>; gaps keep the model's own.</summary>
    [Authored]
    private Material?[] materials = [];

    private string[]? slots;

    [Authored]
    public Model? Model
    {
        get;
        set
        {
            field = value;
            Forget();
        }
    }

    /// <summary>The part of the model that is drawn; empty draws all of it.</summary>
    [Authored]
    public string Part
    {
        get;
        set
        {
            field = value;
            Forget();
        }
    } = "";

    /// <summary>Drawn over the whole, one after the other: a glow, a shimmer, the shine of a character under protection.</summary>
    [Authored]
    public Material[] Coats { get; set; } = [];

    /// <summary>Names of the materials in the model's file, in the order in which its meshes use them.</summary>
    public IReadOnlyList<string> MaterialSlots => slots ??= FindSlots();

    /// <summary>The materials in use, in the order of <see cref="MaterialSlots"/>. A shorter list that is set leaves the rest as it is.</summary>
    public Material[] Materials
    {
        get
        {
            var found = new Material[MaterialSlots.Count];
            for (var i = 0; i < found.Length; i++)
                found[i] = MaterialOf(i);
            return found;
        }
        set
        {
            for (var i = 0; i < value.Length; i++)
                SetMaterial(i, value[i]);
        }
    }

    /// <summary>The first slot's material.</summary>
    public Material? MainMaterial
    {
        get => MaterialSlots.Count > 0 ? MaterialOf(0) : null;
        set => SetMaterial(0, value);
    }

    /// <summary>False when the model has no such slot. Null brings the model's own material back.</summary>
    public bool SetMaterial(string slot, Material? material)
    {
        var at = SlotIndex(slot);
        if (at >= 0)
            SetMaterial(at, material);
        return at >= 0;
    }

    public void SetMaterial(int slot, Material? material)
    {
        if (slot < 0 || slot >= MaterialSlots.Count)
            return;
        if (materials.Length < MaterialSlots.Count)
            Array.Resize(ref materials, MaterialSlots.Count);
        materials[slot] = material;
        OnMaterialsChanged();
    }

    /// <summary>One material for everything; null brings the model's own back.</summary>
    public void SetAllMaterials(Material? material)
    {
        for (var i = 0; i < MaterialSlots.Count; i++)
            SetMaterial(i, material);
    }

    internal int SlotIndex(string slot)
    {
        for (var i = 0; i < MaterialSlots.Count; i++)
            if (MaterialSlots[i] == slot)
                return i;
        return -1;
    }

    internal Material MaterialOf(int slot) =>
        (slot < materials.Length ? materials[slot] : null) ?? Model?.Materials.GetValueOrDefault(MaterialSlots[slot]) ?? Material.Default;

    /// <summary>The nodes this draws that have a mesh.</summary>
    private protected IEnumerable<ModelNode> DrawnNodes() =>
        Model is null ? [] : Model.Nodes.Where(n => n.Mesh is not null && (Part.Length == 0 ? !n.IsHidden : n.Name == Part));

    private protected virtual void Forget() => slots = null;

    private protected virtual void OnMaterialsChanged() { }

    private string[] FindSlots() => [.. DrawnNodes().SelectMany(n => n.Mesh!.Parts).Select(p => p.Slot).Distinct()];
}
