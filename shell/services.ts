import type { ContainerConfig } from './app'
import type { Bus } from './bus'
import type { Phone } from './phone-kit/phone'

/** Services used throughout the shell, created by `main.ts`. */
export interface ShellServices {
  phone: Phone
  /** Connects the container and the shell's popups. */
  bus: Bus
  config: ContainerConfig
}

export let phone!: Phone
export let bus!: Bus
export let config!: ContainerConfig

/** Called once at startup, and by tests with stand-ins. */
export function provideShell(made: Partial<ShellServices>) {
  if (made.phone) phone = made.phone
  if (made.bus) bus = made.bus
  if (made.config) config = made.config
}
