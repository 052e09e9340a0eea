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

/** Returns the stored settings. `userId` is removed, so that these settings never replace newer ones on the server. */
function getLastConfig(userId?: Id): DashboardConfig | undefined {
  const last = stored.read()
  return isRecord(last) && last.userId === userId ? { ...last, userId: undefined } : undefined
}

/**
 * Returns the settings of the home page, and `loadConfig`, which loads them. Until then, or if that fails, the stored
 * or default settings are used.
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
  const config = computed(() => answer.value ?? getLastConfig(user.value.id))

  return { config, loadConfig: async () => void (user.value.id && (await load(user.value.id))) }
}
