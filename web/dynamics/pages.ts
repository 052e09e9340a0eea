import type { Id } from '@/core/wire'

/** This page doesn't exist yet. The to-dos on home already pass it these parameters. */
declare module '@/core/router/pages' {
  interface Pages {
    /** Opens the to-do at once. */
    memberDynamic: { params: { todo?: { id: Id; customerId: Id } } }
  }
}
