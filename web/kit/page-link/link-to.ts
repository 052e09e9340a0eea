import type { Opening } from '@/core/router/pages'
import { router } from '@/core/services'

/**
 * Returns a function that opens a page, or `undefined` if the app doesn't have the page. For components that are only tappable
 * with a listener:
 *
 *     <info-row label="介绍人" :on-tap="linkTo({ name: 'memberDetail', params })">
 */
export const linkTo = (page: Opening) =>
  router.hasPage(page.name) ? () => void router.push(page) : undefined
