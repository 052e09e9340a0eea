import type { Routes } from '../api'
import { ok } from '../replies'

export const metadataRoutes: Routes = ({ forStaff }) => {
  for (const module of ['cashier', 'reservation', 'report', 'customer']) {
    forStaff(`GET /${module}/{merchantId}/metadata`, ({ salon, query }) => {
      const { content, metaTs } = salon.metadata.read((query.modules ?? '').split(','))
      return ok(content, { metaTs: { ...salon.metadata.news(), ...metaTs } })
    })
  }
}
