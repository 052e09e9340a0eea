/**
 * Checks the types of all folders, and at the same time those of `web/` and `shell/` with the stricter `web/tsconfig.json`. Both
 * checks remember their results in `.cache/`, so the next run only checks what has changed.
 */
import { nodeProgram, runCommand, runProgram } from './steps/processes.mjs'

await runCommand(async () => {
  const results = await Promise.all(
    ['.', 'web'].map(folder => runProgram(nodeProgram('vue-tsc/bin/vue-tsc.js', '--noEmit', '--project', folder))),
  )
  // Most errors in the two apps are found by both checks.
  const lines = new Set(results.flatMap(({ output }) => output.trim().split('\n')).filter(Boolean))
  if (lines.size) console.log([...lines].join('\n'))
  if (results.some(({ ok }) => !ok)) process.exit(1)
})
