import type { ContainerConfig } from './app'
import type { Bus } from './bus'
import type { Phone } from './phone-kit/phone'

export interface ShellServices {
  phone: Phone
  bus: Bus
  config: ContainerConfig
}

export let phone!: Phone
export let bus!: Bus
export let config!: ContainerConfig

/** Sets the services that this module exports. Called at startup, and by tests with simulated services. */
export function provideShell(made: Partial<ShellServices>) {
  if (made.phone) phone = made.phone
  if (made.bus) bus = made.bus
  if (made.config) config = made.config
}
