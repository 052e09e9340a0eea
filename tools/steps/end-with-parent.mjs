// Loaded into programs that another one starts, so that they never outlive it, however it ended.
process.on('disconnect', () => process.exit())
process.channel?.unref()
