import type { Opening } from '@/core/router/pages'
import { router } from '@/core/services'

/**
 * What opens a page, for whatever has a `tap`; nothing while the app has no such page, so that it shows as plain content:
 *
 *     <info-row label="介绍人" :on-tap="wayTo({ name: 'memberDetail', params })">
 */
export const wayTo = (page: Opening) =>
  router.hasPage(page.name) ? () => void router.push(page) : undefined
