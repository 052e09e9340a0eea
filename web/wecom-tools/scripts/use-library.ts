/*
 * Holds the state of a library with tabs, where the tab's kind decides whether the rows are
 * scripts or materials. A change of tab clears the chosen group and loads the groups of the new
 * kind, and a change of kind or group loads the list.
 */
import { computed, ref, watch } from 'vue'
import { getMaterials, getScriptGroups, getScripts } from '../calls/scripts'
import type { Material, Script, ScriptPartKind } from '../records/script'
import { contentOf } from '@/core/request/content-of'
import { showSideFailure } from '@/kit/requests/show-failure'
import { useLatest } from '@/kit/requests/use-latest'
import { useRows } from '@/kit/requests/use-rows'

export const tabs: { label: string; kind?: ScriptPartKind }[] = [
  { label: '话术库' },
  { label: '优惠券', kind: 'COUPON_ACTIVITY' },
  { label: '商品', kind: 'MALL_ITEM' },
  { label: '图片', kind: 'image' },
  { label: '链接', kind: 'news' },
]

export function useLibrary() {
  const tab = ref(0)
  const groupNo = ref('')
  const kind = computed(() => tabs[tab.value]!.kind)

  const groups = useLatest(async (msgType?: ScriptPartKind) =>
    contentOf(await getScriptGroups(msgType ? { type: 'MATERIAL', msgType } : { type: 'SPEECH' })),
  )

  // Without a kind the rows are scripts, otherwise materials; `scripts` and `materials` below
  // split them again by shape.
  const list = useRows<Script | Material>(
    page => {
      const query = { ...page, groupNo: groupNo.value }
      return kind.value ? getMaterials({ ...query, msgTypeList: kind.value, scene: 'WECOM' }) : getScripts(query)
    },
    { of: 'script' },
  )

  watch(
    kind,
    now => {
      groupNo.value = ''
      void groups.load(now)
    },
    { immediate: true },
  )
  // Comes after the watcher that clears `groupNo`, so that a new tab isn't queried with the
  // previous tab's group.
  watch([kind, groupNo], list.load)
  watch(groups.failure, showSideFailure)

  function refresh() {
    // Groups are loaded again only if their last load failed; the returned result covers the list
    // alone.
    if (groups.failure.value) void groups.load(kind.value)
    return list.refresh()
  }

  const isScript = (row: Script | Material): row is Script => !('msgType' in row)
  const scripts = computed(() => list.rows.value.filter(isScript))
  const materials = computed(() => list.rows.value.filter((row): row is Material => !isScript(row)))

  return { tab, kind, groupNo, groups, list, refresh, scripts, materials }
}
