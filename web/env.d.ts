/// <reference types="vite/client" />

/** Version of the build, such as "qyr-CRM_20260323211916". */
declare const __BUILD_VERSION__: string

/** The app's icons as an SVG, which is added to the page. */
declare module 'virtual:icons' {
  const sprite: string
  export default sprite
}
