import type { Id } from '@/core/wire'

/** These pages don't exist yet. Tiles and push notifications already pass them these parameters. */
declare module '@/core/router/pages' {
  interface Pages {
    attendanceRoster: { params: { shopId?: Id } }
    attendanceNote: { params: { shopId?: Id } }
  }
}
