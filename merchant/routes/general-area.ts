import type { Area } from '../area'
import { fileRoutes } from './files'
import { mallRoutes } from './mall'
import { merchantRoutes } from './merchant'
import { metadataRoutes } from './metadata'
import { staffRoutes } from './staff'
import { versionNoteRoutes } from './version-notes'

export const general: Area = { routes: [staffRoutes, metadataRoutes, merchantRoutes, versionNoteRoutes, fileRoutes, mallRoutes] }
