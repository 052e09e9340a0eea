import type { Routes } from './api'
import type { DemoStep } from './demo/step'

/** An area of the server that keeps its records, rules, demo data and endpoints in a folder of its own. */
export interface Area {
  routes: Routes[]
  /**
   * Adds demo data to each salon at the start, when its customers, bills and bookings are complete. It may read all of them,
   * but changes only the area's own records and adds notifications, so that the order of areas doesn't matter.
   */
  addDemoData?: DemoStep
}
