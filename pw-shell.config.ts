/*
 * Runs the tests one at a time in the installed Chromium, with a wide viewport and a limit of one
 * minute each.
 */
import { defineConfig } from '@playwright/test'
export default defineConfig({ testDir: '/work/main/tests', outputDir: '/tmp/pw-out', timeout: 60000, workers: 1, use: { launchOptions: { executablePath: '/usr/bin/chromium', args: ['--no-sandbox'] }, viewport: { width: 860, height: 900 }, screenshot: 'only-on-failure' } })
