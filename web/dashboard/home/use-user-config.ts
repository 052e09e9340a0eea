import { computed, type Ref } from 'vue'
import { getUserConfig } from '@/core/calls/staff'
import { isRecord } from '@/core/json'
import type { SignedInUser } from '@/core/records/staff'
import type { DashboardConfig } from '@/core/records/user-config'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { storedValue } from '../stored-value'
import { defaultConfig } from '../user-config'

const stored = storedValue('homeConfig')

/** Reads the settings that home had last time. Without the user's id, so that they can't be saved over newer ones. */
function readLastConfig(userId?: Id): DashboardConfig | undefined {
  const last = stored.read()
  return isRecord(last) && last.userId === userId ? { ...last, userId: undefined } : undefined
}

/**
 * The user's settings of home, or the usual ones. Until they have loaded, and if that fails, those of the last time.
 */
export function useUserConfig(user: Ref<SignedInUser>) {
  const { answer, load } = useLatest(async (userId: Id): Promise<DashboardConfig> => {
    const configs = (await getUserConfig().catch(() => undefined))?.content
    const usual = defaultConfig(user.value.managerRole)
    if (!configs) return config.value ?? usual
    const own = configs.find(each => each.userId === userId)
    const found = own ? { ...own, dashboardModule: { attendance: true, ...own.dashboardModule } } : { ...usual, userId }
    stored.write(found)
    return found
  })
  const config = computed(() => answer.value ?? readLastConfig(user.value.id))

  return { config, loadConfig: async () => void (user.value.id && (await load(user.value.id))) }
}
