import type { Routes } from '../api'
import { ok } from '../replies'

/** The merchant's configuration, which each module of the server offers alike. */
export const metadataRoutes: Routes = ({ forStaff }) => {
  for (const module of ['cashier', 'reservation', 'report', 'customer']) {
    forStaff(`GET /${module}/{merchantId}/metadata`, ({ salon, query }) => {
      const { content, metaTs } = salon.metadata.read((query.modules ?? '').split(','))
      return ok(content, { metaTs: { ...salon.metadata.news(), ...metaTs } })
    })
  }
}
