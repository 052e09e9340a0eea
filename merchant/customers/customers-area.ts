import type { Area } from '../area'
import { assetRoutes } from './asset-routes'
import { billRoutes } from './bill-routes'
import { couponRoutes } from './coupon-routes'
import { customerChangeRoutes } from './customer-change-routes'
import { customerRoutes } from './customer-routes'
import { profileRoutes } from './profile-routes'
import { registrationRoutes } from './registration-routes'

export const customers: Area = {
  routes: [customerRoutes, customerChangeRoutes, registrationRoutes, profileRoutes, assetRoutes, billRoutes, couponRoutes],
}
