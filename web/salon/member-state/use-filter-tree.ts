import { ref } from 'vue'
import { firstOfEach, type MapItem, type MetadataMaps } from './metadata-maps'

interface FilterNode {
  title: string
  key: string
  selected: boolean
}

interface FilterGroup extends FilterNode {
  children: FilterNode[]
}

interface Source {
  groups: readonly MapItem[]
  /** The items of each group, by its key. */
  children?: Record<string, MapItem[]>
  isOfWecom?: boolean
}

const text = (item: MapItem, field: string) => String(item[field] ?? '')

/** Filters for customers: a tree each for classes, tags and WeCom tags. */
export function useFilterTree(onChange: () => void) {
  const visible = ref(false)
  const dataMap = ref<FilterGroup[][]>([])
  const selectedKeys = ref<string[][]>([])

  function treeOf({ groups, children = {}, isOfWecom }: Source, chosen: readonly string[] = []): FilterGroup[] {
    const keyOf = (group: MapItem) => text(group, isOfWecom ? 'weGroupId' : 'code')
    const nodeOf = (item: MapItem): FilterNode => {
      const key = text(item, isOfWecom ? 'weTagId' : 'code')
      return { title: text(item, isOfWecom ? 'weTagName' : 'name'), key, selected: chosen.includes(key) }
    }
    return firstOfEach(groups, keyOf).filter(group => children[keyOf(group)]).map(group => ({
      title: text(group, isOfWecom ? 'weGroupName' : 'name'),
      key: keyOf(group),
      selected: false,
      children: children[keyOf(group)]!.map(nodeOf),
    }))
  }

  return {
    visible,
    dataMap,
    selectedKeys,

    /** Opens the filter with the classes and tags that the chosen shops use. */
    popTagCate(maps: Partial<MetadataMaps>, scheme: { classifyType?: unknown; tagType?: unknown }) {
      visible.value = true
      const types = (scheme.classifyType ?? []) as MapItem[]
      const wecomGroups = (maps.weComTagGroup ?? []) as MapItem[]
      const sources: (Source | false)[] = [
        types.length > 0 && { groups: types, children: maps.classify_MAP_TYPECODE },
        types.length > 0 && { groups: (scheme.tagType ?? []) as MapItem[], children: maps.tag_MAP_TYPECODE },
        wecomGroups.length > 0 && { groups: wecomGroups, children: maps.weComTag_MAP_TYPECODE, isOfWecom: true },
      ]
      sources.forEach((source, tree) => {
        if (source) dataMap.value[tree] = treeOf(source, selectedKeys.value[tree])
      })
    },

    /** Applies the chosen keys of each tree. */
    getTagCate(keys: string[][] = []) {
      selectedKeys.value = keys
      visible.value = false
      onChange()
    },
  }
}
