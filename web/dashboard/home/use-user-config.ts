import type { Ref } from 'vue'
import { getUserConfig } from '@/core/calls/staff'
import type { DashboardConfig, Id, SignedInUser } from '@/core/wire'
import { useLatest } from '@/kit/cures/use-latest'
import { defaultConfig } from '../user-config'

/** What she has chosen to see on her home page; what everybody sees, when she never chose or the server can't be asked. */
export function useUserConfig(user: Ref<SignedInUser>) {
  /** Nothing while it isn't known: a page that has to take back what it has shown jumps. */
  const { answer: config, load } = useLatest(async (userId: Id): Promise<DashboardConfig> => {
    const configs = (await getUserConfig().catch(() => undefined))?.content
    const own = configs?.find(each => each.userId === userId)
    if (own) return { ...own, dashboardModule: { attendance: true, ...own.dashboardModule } }
    const usual = defaultConfig(user.value.managerRole)
    // Without her id it is nobody's choice, and must not be saved over hers.
    return configs ? { ...usual, userId } : (config.value ?? usual)
  })

  return { config, loadConfig: async () => void (user.value.id && (await load(user.value.id))) }
}
