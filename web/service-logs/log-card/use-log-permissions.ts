import { ref, watch } from 'vue'
import { pickSchemeItems } from '@/core/metadata/scope'
import type { ServiceLog } from '@/core/records/service-log'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { logPermissions, type LogAction } from './log-permissions'

async function letsOthersChange(shopId: Id) {
  const [rule] = pickSchemeItems('userManageConfig', await metadata.get(['userManageConfig'], { shops: [shopId] }))
  return rule?.enableReadLog !== 'N' && rule?.enableEditLog !== 'N'
}

/** What the signed-in person may do with each of some logs. What depends on another shop's rules is offered once they are known. */
export function useLogPermissions(logs: () => readonly ServiceLog[]) {
  const openShops = ref(new Set<Id>())
  const asked = new Set<Id>()

  watch(logs, now => {
    for (const shopId of new Set(now.map(({ createUser }) => createUser?.shopId))) {
      if (!shopId || asked.has(shopId)) continue
      asked.add(shopId)
      letsOthersChange(shopId).then(lets => void (lets && openShops.value.add(shopId)), () => asked.delete(shopId))
    }
  }, { immediate: true })

  return (log: ServiceLog, action: LogAction) =>
    logPermissions[action](log, { user: metadata.getMuser(), openShops: openShops.value })
}
