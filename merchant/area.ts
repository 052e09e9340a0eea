import type { Routes } from './api'
import type { DemoStep } from './demo/step'

/** Part of the server with its own folder for records, rules, demo data and endpoints. */
export interface Area {
  routes: Routes[]
  /**
   * Adds demo data to each salon at the start, when its customers, bills and bookings are complete. The function may read all
   * records, but changes only those of its own area and adds notifications, so that the order of the areas doesn't matter.
   */
  addDemoData?: DemoStep
}
