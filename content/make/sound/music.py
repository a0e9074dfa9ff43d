songs = {}
