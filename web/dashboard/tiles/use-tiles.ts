import { computed, watch } from 'vue'
import { useModel } from '@/core/metadata/use-model'
import type { SignedInUser } from '@/core/records/staff'
import type { DashboardConfig } from '@/core/records/user-config'
import type { Id } from '@/core/wire'
import { buildFunctionCatalogue } from './functions'
import { initialHomeTiles, maxHomeTiles } from './home-tiles'
import { listAllowedTiles } from './offers'
import { usageLists, workspaceLists } from './own-lists'

/**
 * Stores the initial tiles for a user who has none yet. If a later version of the app has other initial tiles, the user's home page stays
 * the same.
 */
function storeInitialHomeTiles(userId: Id) {
  if (workspaceLists.read(userId).length) return
  const catalogue = buildFunctionCatalogue().flatMap(({ children }) => children)
  const entries = initialHomeTiles.map(key => catalogue.find(entry => entry.key === key)!)
  workspaceLists.write(
    userId,
    entries.map(entry => ({ ...entry, use: true })),
  )
}

/** Returns the tiles that the user can open (`groups`), and those on the home page (`homeTiles`). `saveHomeTiles` changes the latter. */
export function useTiles(props: { readonly user: SignedInUser; readonly config?: DashboardConfig }) {
  const userId = () => props.user.id ?? 0

  const groups = computed(() => listAllowedTiles(props))
  const offered = computed(() => new Map(groups.value.flatMap(({ children }) => children.map(entry => [entry.key, entry]))))

  watch(userId, id => id && storeInitialHomeTiles(id), { immediate: true })
  const homeTiles = computed(() =>
    workspaceLists
      .read(userId())
      .flatMap(({ key, use }) => (use && offered.value.get(key)) || [])
      .slice(0, maxHomeTiles),
  )

  /**
   * Stores the tiles of the home page in the order of `keys`. Also deletes the usage counts of these tiles, because only tiles that aren't
   * on the home page are suggested.
   */
  function saveHomeTiles(keys: string[]) {
    const before = workspaceLists.read(userId())
    // Some tiles are only offered after the merchant's configuration has loaded. Until then, they stay in the stored list.
    const isConfigurationLoaded = useModel('merchantConfig').value.length > 0
    const hidden = isConfigurationLoaded ? [] : before.filter(({ key, use }) => use && !offered.value.has(key))
    const rows = [...keys.map(key => ({ ...offered.value.get(key)!, use: true })), ...hidden]
    // Keeps one unused entry, because a user with an empty list would get the initial tiles again.
    workspaceLists.write(userId(), rows.length ? rows : before.slice(0, 1).map(entry => ({ ...entry, use: false })))
    const uses = usageLists.read(userId())
    if (uses.length)
      usageLists.write(
        userId(),
        uses.filter(({ key }) => !keys.includes(key)),
      )
  }

  return { groups, offered, homeTiles, saveHomeTiles }
}
