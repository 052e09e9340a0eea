import type { Routes } from '../api'
import { ok } from '../replies'

/** Adds the endpoints that return the merchant's configuration, in parts that the app requests by name. */
export const metadataRoutes: Routes = ({ forStaff }) => {
  for (const module of ['cashier', 'reservation', 'report', 'customer']) {
    forStaff(`GET /${module}/{merchantId}/metadata`, ({ salon, query }) => {
      const { content, metaTs } = salon.metadata.read((query.modules ?? '').split(','))
      return ok(content, { metaTs: { ...salon.metadata.news(), ...metaTs } })
    })
  }
}
