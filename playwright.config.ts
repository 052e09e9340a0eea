import { defineConfig } from '@playwright/test'
import { findBrowser } from './tools/steps/browser.mjs'
import { planChecks } from './tools/steps/machine.mjs'

// The merchant servers and the browser use these values as well. LC_ALL allows Chinese file names.
Object.assign(process.env, { TZ: 'Asia/Shanghai', LC_ALL: 'C.UTF-8' })

/** Settings for the end-to-end tests. They run in a browser that simulates a phone in Shanghai. */
export default defineConfig({
  testDir: 'tests',
  outputDir: 'test-results/journeys',
  fullyParallel: true,
  workers: planChecks().tests,
  // All timeouts are long enough for a machine that is busy with other work.
  timeout: 180_000,
  reporter: 'list',
  forbidOnly: !!process.env.CI,
  expect: { timeout: 30_000 },
  use: {
    launchOptions: {
      executablePath: findBrowser(),
      // Blocks requests to all other machines.
      args: ['--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE 127.0.0.1, EXCLUDE localhost'],
    },
    viewport: { width: 375, height: 812 },
    deviceScaleFactor: 2,
    isMobile: true,
    hasTouch: true,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    contextOptions: { reducedMotion: 'reduce' },
    actionTimeout: 30_000,
    screenshot: 'only-on-failure',
    trace: 'on-first-retry',
  },
})
