/** The online service on this machine. */
console.log('local service');
