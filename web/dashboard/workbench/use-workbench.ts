import { computed, onBeforeUnmount, reactive, ref, shallowRef } from 'vue'
import { confirm } from '@/runtime/confirm'
import { usePageParams } from '@/core/router/pages'
import { db, message, metadata, router } from '@/core/services'
import { useForm } from '@/kit/requests/use-form'
import { useBack } from '@/runtime/back'
import { onPageHide, onReturn } from '@/runtime/page'
import type { FunctionEntry } from '../tiles/functions'
import { maxHomeTiles } from '../tiles/home-tiles'
import { openTile } from '../tiles/open-tile'
import { recordUse } from '../tiles/own-lists'
import { useBadges } from '../tiles/use-badges'
import { useTiles } from '../tiles/use-tiles'
import { useUserConfig } from '../home/use-user-config'

/** Storage key that tells whether phase plans have been introduced on this phone. */
const introKey = 'EDUCATIONAL_COOPERATION'

export function useWorkbench() {
  const { shopId } = usePageParams<'workBench'>()
  const user = shallowRef(metadata.getMuser())
  const { config, loadConfig } = useUserConfig(user)
  void loadConfig()
  const { groups, offered, homeTiles, saveHomeTiles } = useTiles(reactive({ user, config }))

  const isEditing = ref(false)
  const {
    draft: keys,
    isChanged,
    restart,
    save,
    confirmLeave,
  } = useForm({
    start: () => homeTiles.value.map(({ key }) => key),
    async send(chosen) {
      saveHomeTiles(chosen)
      return true
    },
    onSaved() {
      isEditing.value = false
      message.showToast({ title: '操作成功！', icon: 'success' })
      leaving = setTimeout(() => router.back(), 500)
    },
  })

  function startEditing() {
    restart()
    isEditing.value = true
  }

  function addTile({ key }: FunctionEntry) {
    if (keys.value.includes(key)) return message.error('已添加至首页应用！')
    if (keys.value.length >= maxHomeTiles) return message.error(`最多添加${maxHomeTiles}个，请移除后再添加`)
    keys.value.push(key)
  }

  const removeTile = ({ key }: FunctionEntry) => (keys.value = keys.value.filter(each => each !== key))

  const sortTiles = (entries: FunctionEntry[]) => (keys.value = entries.map(({ key }) => key))

  async function cancelEditing() {
    if (isChanged() && !(await confirm('数据还没保存，确认取消吗？'))) return
    restart()
    isEditing.value = false
  }

  let leaving: ReturnType<typeof setTimeout> | undefined
  /** Cancels the automatic return to the previous page after saving. Called when the user has left the page or opened another one. */
  const cancelLeaving = () => clearTimeout(leaving)
  onPageHide(cancelLeaving)
  onBeforeUnmount(cancelLeaving)

  /** Ends editing when the user goes back. If there were changes, returns "next", so that the page closes as well. */
  async function stopEditing() {
    const hadChanged = isChanged()
    if (!(await confirmLeave())) return
    isEditing.value = false
    if (hadChanged) return 'next'
  }
  useBack(stopEditing, () => isEditing.value)

  const introduced = shallowRef<FunctionEntry>()
  const isOfPhases = (entry: FunctionEntry) =>
    !!groups.value.find(({ key }) => key === 'education')?.children.some(({ key }) => key === entry.key)

  /**
   * Opens a tile, or the introduction to phase plans if the user hasn't accepted it yet. Also records the use of tiles that aren't on the
   * home page, because those that are used often are suggested for it.
   */
  function openTileOrIntro(entry: FunctionEntry) {
    if (entry.key !== 'scan' && !homeTiles.value.some(({ key }) => key === entry.key)) recordUse(user.value.id!, entry)
    if (isOfPhases(entry) && !db.getItem(introKey)) introduced.value = entry
    else void openTile(entry, user.value, shopId)
  }

  function acceptIntro() {
    db.setItem(introKey, true)
    void openTile(introduced.value!, user.value, shopId)
    introduced.value = undefined
  }

  const { badges, reloadBadges } = useBadges(reactive({ user, shopId }), key => key === 'serviceLog')
  onReturn(reloadBadges)

  const shownTiles = computed(() => (isEditing.value ? keys.value.flatMap(key => offered.value.get(key) ?? []) : homeTiles.value))

  return {
    groups,
    shownTiles,
    badges,
    isEditing,
    keys,
    startEditing,
    addTile,
    removeTile,
    sortTiles,
    cancelEditing,
    save,
    openTileOrIntro,
    introduced,
    acceptIntro,
  }
}
