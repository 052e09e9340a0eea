import type { PageEntries } from '@/core/router/page-entries'

/** The pages that WeCom opens beside a chat or from its workbench, and the AI texts. */
export const wecomToolPages = {
  txtLibs: { load: () => import('./scripts/script-library.vue') },
  conversationAI: { load: () => import('./ai/ai-page.vue') },
} satisfies PageEntries
