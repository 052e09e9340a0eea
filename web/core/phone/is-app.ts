/** Whether the web app runs inside the phone app. */
export const isApp = () => !!window.hostbridge || location.protocol === 'file:'
