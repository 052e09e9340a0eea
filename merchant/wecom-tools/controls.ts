import type { Accounts } from '../sign-in/accounts'
import { aiTextsOf, type Writing } from './ai-texts'
import { fillLibrary } from './demo-scripts'

/** Returns functions for tests and demonstrations, which control the simulated AI and fill the script library. */
export const createWecomToolControls = ({ accounts }: { accounts: Accounts }) => ({
  /**
   * Sets how the simulated AI writes the next text for an employee's merchant: the text, the speed, and whether it fails after half of
   * the text. Later texts are written as usual.
   */
  prepareAiText({ mobile, ...next }: { mobile: string; text?: string } & Partial<Writing>) {
    aiTextsOf(accounts.find(mobile).posts[0].salon).next = next
  },

  /** Adds copies of scripts to the library of an employee's merchant until it contains `count` scripts. */
  fillScriptLibrary: ({ mobile, count }: { mobile: string; count: number }) => fillLibrary(accounts.find(mobile).posts[0].salon, count),
})
